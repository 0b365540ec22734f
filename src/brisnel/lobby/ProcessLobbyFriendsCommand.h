#pragma once

#include "brisnel/common/events/FacebookEvents.h"
#include "brisnel/login/LoginModel.h"
#include "platform/context/Command.h"
#include "platform/core/Named.h"

#include <map>

namespace brisnel {

/// The ids of friends by how far they are: band 0 has those below level 10, band 1 those below 20, and so on. In each,
/// those with the lowest level come first.
struct FriendsByLevel {
    static constexpr int UNLOCK_LEVEL_INTERVAL = 10;

    /// Takes the scores as the social network lists them, and leaves out the player, and what can't be read.
    FriendsByLevel(const std::vector<Value>& scores, const std::string& playerId);

    std::map<int, std::vector<std::string>> bands;
};

/// Asks how far the player's friends are. One of the next two answers.
struct FindLobbyFriends : Named<"LobbyEvents_ProcessLobbyFriends"> {};
struct LobbyFriendsFound {
    static constexpr const char* TYPE = "LobbyEvents_ProcessLobbyFriendsSucceeded";
    FriendsByLevel friends;
};
struct LobbyFriendsFailed : Named<"LobbyEvents_ProcessLobbyFriendsFailed"> {};

/// Asks the social network who the player is and how far the friends are, and tells the lobby.
class ProcessLobbyFriendsCommand : public Described<ProcessLobbyFriendsCommand, Command> {
public:
    void execute() override;

private:
    /// The first of the two events that comes is the answer.
    template <class Question, class Answer, class Failure>
    void request(void (ProcessLobbyFriendsCommand::*onAnswer)(const Answer&));
    void onPlayer(const FacebookPlayer& player);
    void onScores(const FacebookScores& scores);

    std::string _playerId;
};

/// Has the player invite friends, or sign in to the social network first.
class InviteFriendsCommand : public Described<InviteFriendsCommand, Command> {
public:
    void execute() override;

private:
    Shared<LoginModel> _logins;
};

} // namespace brisnel
