#pragma once

#include "brisnel/login/LoginModel.h"
#include "platform/context/Command.h"
#include "sorbel/core/DataEvent.h"

#include <map>

namespace brisnel {

/// The ids of friends by how far they are: band 0 has those below level 10, band 1 those below 20, and so on. In each,
/// those with the lowest level come first.
class FriendsByLevel : public platform::Described<FriendsByLevel, platform::Object> {
public:
    static constexpr int UNLOCK_LEVEL_INTERVAL = 10;

    /// Takes the scores as the social network lists them, and leaves out the player, and what can't be read.
    FriendsByLevel(const std::vector<platform::Value>& scores, const std::string& playerId);

    std::map<int, std::vector<std::string>> bands;
};

/// Asks the social network who the player is and how far the friends are, and tells the lobby.
class ProcessLobbyFriendsCommand : public platform::Described<ProcessLobbyFriendsCommand, platform::Command> {
public:
    void execute() override;

private:
    using Answer = void (ProcessLobbyFriendsCommand::*)(const sorbel::IDataEvent&);

    /// The first of the two events that comes is the answer.
    void request(const char* question, const char* success, const char* failure, Answer answer);
    void onPlayer(const sorbel::IDataEvent& event);
    void onScores(const sorbel::IDataEvent& event);

    std::string _playerId;
};

/// Has the player invite friends, or sign in to the social network first.
class InviteFriendsCommand : public platform::Described<InviteFriendsCommand, platform::Command> {
public:
    void execute() override;

private:
    platform::Shared<LoginModel> _logins;
};

} // namespace brisnel
