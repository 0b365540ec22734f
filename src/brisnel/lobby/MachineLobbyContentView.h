#pragma once

#include "brisnel/common/model/MachineLobbyModel.h"
#include "brisnel/lobby/MachineLobbyAreaView.h"
#include "brisnel/lobby/ProcessLobbyFriendsCommand.h"
#include "brisnel/login/LoginModel.h"
#include "platform/runtime/Wish.h"
#include "sorbel/display/view/ScreenLayerView.h"
#include "sorbel/display/view/ViewMediator.h"
#include "sorbel/game/ScreenNavigationContext.h"

namespace brisnel {

/// The content of a lobby's screen: the board of the suite that the player goes to.
class MachineLobbyContentView : public Described<MachineLobbyContentView, ScreenLayerView> {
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
    Shared<ScreenNavigationPath> _path;
    Shared<MachineLobbyModel> _lobby;
    Shared<PlayerStatsModel> _playerStats;
    std::shared_ptr<MachineLobbyAreaView> _board;
};

/// Leads from the lobby to where the player wants to go.
class MachineLobbyContentMediator
    : public Described<MachineLobbyContentMediator, ViewMediator<MachineLobbyContentView>> {
public:
    void onRegister() override;
    void onRemove() override;

private:
    void followFriends();
    void askForFriends() const;
    void play(const IDataEvent& event);
    void showInfo(const IDataEvent& event);
    void goToSuite(const IDataEvent& event);

    Shared<MachineLobbyModel> _lobby;
    Shared<ScreenNavigationContext> _navigation;
    Shared<LoginModel> _logins;
    Shared<ProfilePicLoaderCache> _pictures;
    const std::shared_ptr<Wish> _friends = create<Wish>(bound<&MachineLobbyContentMediator::askForFriends>(this));
};

} // namespace brisnel
