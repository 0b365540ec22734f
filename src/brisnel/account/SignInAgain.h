#pragma once

#include "brisnel/common/FirstEvent.h"
#include "brisnel/common/auth/AuthService.h"
#include "brisnel/login/LoginEvents.h"

namespace brisnel {

/// Signs a player in again at the network whose account opens the game that is played. Nobody gets to another game
/// because that fails: the player is asked, and chooses.
class SignInAgain : public Described<SignInAgain, Object> {
protected:
    void onCreated() override;

private:
    /// The network, or our account service, doesn't take the sign-in for good any more.
    void repeat(const RepeatLogin& event);
    void signOutFirst();
    void signIn();
    void onSignedIn();
    void fail();

    void ask();
    void playThisDevicesGame();

    ILoginEndpoint& endpoint() const { return *_logins->endpoint(_network); }

    LoginEndpointType _network = LoginEndpointType::FACEBOOK;
    /// Whether the player is signing in, or being asked.
    bool _isUnderWay = false;
    /// Whether the player has just signed in there, and the game has no session of it yet.
    bool _isRepeated = false;
    FirstEvent _outcome;
    Shared<Bus> _bus;
    Shared<LoginModel> _logins;
    Shared<AuthService> _session;
    Shared<AuthPersistentExternalLoginFlags> _chosen;
};

} // namespace brisnel
