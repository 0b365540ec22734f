#pragma once

#include "brisnel/account/FacebookConnection.h"
#include "brisnel/common/DialogQueue.h"
#include "brisnel/common/FirstEvent.h"
#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/login/LoginEvents.h"
#include "platform/context/Bus.h"

namespace brisnel {

/// The player wants to go on with the account that is linked there.
struct ReplaceAccount {
    static constexpr const char* TYPE = "LoginEvent_replaceAccount";
    LoginEndpointType endpoint;
};

/// Leads from one account of the game to another.
///
/// Which one is played follows from what is kept on the device: who is signed in elsewhere, and the flags that say
/// whether that counts. Each step changes one of them, so whenever the game is killed, it comes up with the one account
/// or the other. Nothing is moved between them: the changes of each wait in files of its own.
class AccountSwitch : public Described<AccountSwitch, Object> {
protected:
    void onCreated() override;

private:
    // To the account that is linked with one elsewhere.
    void replace(const ReplaceAccount& event);
    void onReplaced(LoginEndpointType type);
    void onReplaceRefused(LoginEndpointType type);

    // Back to the device's own.
    void logOut(const StartLogout& event);
    /// Without a sign-in nobody can save that account. What it has won waits here for the next one.
    void leaveLinked(const LeaveLinkedGame& event);
    /// Saves first.
    void leave(LoginEndpointType type, const std::function<void()>& onUnsaved);
    void signOut(LoginEndpointType type);
    /// Without the server, there is no other account to go on with.
    void stay();
    void onSignedOut();

    // To the same again, when another device has had it.
    void onPlayedElsewhere();
    void playHere();

    /// The player is loaded anew, perhaps another one without having been asked for.
    void leaveScreen();

    /// Each dialog ends in its own way, and what it still credits belongs to the player who leaves.
    void closeDialogs();
    void goHome();

    FirstEvent _outcome;
    /// Of the save that has kept the player from leaving; 0 when there was no answer.
    int _savingStatus = 0;
    Shared<Bus> _bus;
    Shared<LoginModel> _logins;
    Shared<AuthService> _session;
    Shared<AuthPersistentExternalLoginFlags> _flags;
    Shared<PlayerStatsModel> _player;
    Shared<FacebookConnection> _facebook;
    Shared<DialogQueue> _waitingDialogs;
    Shared<MainViewManager> _views;
    Shared<ScreenNavigationContext> _screens;
};

} // namespace brisnel
