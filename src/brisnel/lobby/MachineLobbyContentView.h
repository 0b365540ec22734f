#pragma once

#include "brisnel/common/model/MachineLobbyModel.h"
#include "brisnel/lobby/MachineLobbyAreaView.h"
#include "brisnel/lobby/ProcessLobbyFriendsCommand.h"
#include "brisnel/login/LoginModel.h"
#include "sorbel/display/view/ScreenLayerView.h"
#include "sorbel/display/view/ViewMediator.h"
#include "sorbel/game/ScreenNavigationContext.h"

namespace brisnel {

/// The content of a lobby's screen: the board of the suite that the player goes to.
class MachineLobbyContentView : public platform::Described<MachineLobbyContentView, sorbel::ScreenLayerView> {
public:
    MachineLobbyContentView() : Described("lobby_content") {}

    /// The id of the suite.
    const std::string& currentLocation() const { return _path->destination; }

    /// As many friends beside each machine as there are places.
    void showFriends(const FriendsByLevel& friends, ProfilePicLoaderCache& pictures);
    void forgetFriends();

protected:
    void onInitialize() override;

private:
    platform::Shared<sorbel::ScreenNavigationPath> _path;
    platform::Shared<MachineLobbyModel> _lobby;
    platform::Shared<PlayerStatsModel> _playerStats;
    std::shared_ptr<MachineLobbyAreaView> _board;
};

/// Leads from the lobby to where the player wants to go.
class MachineLobbyContentMediator
    : public platform::Described<MachineLobbyContentMediator, sorbel::ViewMediator<MachineLobbyContentView>> {
public:
    void onRegister() override;
    void onRemove() override;

private:
    void followFriends();
    void askForFriends();
    void play(const sorbel::IDataEvent& event);
    void showInfo(const sorbel::IDataEvent& event);
    void goToSuite(const sorbel::IDataEvent& event);

    platform::Shared<MachineLobbyModel> _lobby;
    platform::Shared<sorbel::ScreenNavigationContext> _navigation;
    platform::Shared<LoginModel> _logins;
    platform::Shared<ProfilePicLoaderCache> _pictures;
};

} // namespace brisnel
