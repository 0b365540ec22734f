#pragma once

#include "brisnel/common/auth/SignIn.h"
#include "brisnel/common/auth/StoredCredentials.h"
#include "platform/context/Command.h"
#include "platform/core/Named.h"
#include "platform/runtime/Alarm.h"

namespace brisnel {

class AnalyticsService;
class SaveService;
struct FacebookNode;
struct KillSwitchService;

/// Asks for a sign-in, maybe for the sake of an old session.
struct BeginAuth {
    static constexpr const char* TYPE = "AuthEvent_BeginAuth";
    bool isRefreshingSession = false;
};

/// The game server has given the account a session. The session service doesn't know of it yet.
struct SessionGiven : Named<"AuthorizeSuccess"> {};
/// The account has its first session of this run, or the first after another device had it.
struct Authenticated {
    static constexpr const char* TYPE = "AuthEvent_AUTHENTICATED";
    std::string orxId;
};
/// It has the next one. Meanwhile another device may have had it without anybody's notice.
struct SessionRenewed : Named<"AuthEvent_SESSION_RENEWED"> {};
/// Another device has the account, and nothing can be saved here any more.
struct PlayedElsewhere : Named<"AuthEvent_PLAYED_ELSEWHERE"> {};

/// The player's session. It signs in, renews the session in time, and tries again, soon and then later and later, when
/// that fails.
class AuthService : public Described<AuthService, Actor> {
public:
    AuthService();

    /// Starts to sign in. False when it has to wait until the changes that are on their way have arrived.
    bool beginAuth(SignIn::Proof proof = SignIn::Proof::asItIs);
    /// Whether a refusal is final: then an event tells so, and nobody is signed in.
    enum class OnRefusal { tryAgain, tell };
    /// Starts to sign in as the player has chosen by now, which may be with another account.
    void changeAccount(OnRefusal onRefusal = OnRefusal::tryAgain);
    /// Gives that up, and signs in again with the account whose game is loaded.
    void keepAccount();
    /// Until that has begun.
    bool isChangingAccount() const { return _isChangingAccount; }
    /// The game server doesn't know the session any more: signs in anew, unless that is under way. When one session
    /// after the other is refused, that takes longer.
    void reauthenticate();
    /// The player doesn't want to wait for the next attempt any longer. Does nothing when nobody waits.
    void signInNow();

    /// Leaves the account to another device until the player wants to go on here.
    void giveWay();
    /// Takes it back. What the player has is loaded anew.
    void playHere();

    AuthStates state() const { return _state; }
    /// None before the first session, of any run.
    const std::string& sessionToken() const { return _sessionToken->text(); }
    const std::string& orxId() const { return _orxId->value; }
    const std::string& anonymousSecret() const { return _anonymousSecret->text(); }
    /// Counts those who come to play: up for another account, and for the same one when another device has had it. 0
    /// before the first.
    int stay() const { return _stay; }
    /// Whether the game that is loaded is that account's, which is signed in, and which no other device has. Only then
    /// its wallet is the one that the player sees.
    bool isHere(const std::string& account) const;
    /// Whether the current account has had a session in this run, which no other device has ended.
    bool isAuthenticated() const { return _isAuthenticated; }
    bool isAuthenticationPending() const { return _state > AuthStates::UNAUTH && _state < AuthStates::AUTHORIZED; }
    /// Whether the player has to sign in again at the network that opens the game, or to choose another game.
    bool isAwaitingPlayer() const { return _isAwaitingPlayer; }
    /// Whether the account that the player has in that network opens the game that is played here. Only then the
    /// network is to hear of this player: whoever has just signed in there may still choose another game.
    bool isOpenedBy(LoginEndpointType network) const;

protected:
    void onCreated() override;

private:
    void refreshInTime();
    bool waitForSave();
    void signIn();
    /// The one whose account opens the game that the player has chosen; none for the device's own.
    std::optional<LoginEndpointType> chosenNetwork() const;
    void signOutOthers(std::optional<LoginEndpointType> chosen) const;
    template <class Content>
    void awaitPlayer(const Content& wish);
    void onAccount(const SignIn::Account& account);
    void onSession(const proto::AuthResponse& session);
    void onRefused(const RestAnswer& refusal);
    void onAuthorized(const std::string& token, double sessionMs);
    void onFirstAuthorization(double sessionMs);
    void tellOfStart();
    void signInAfter(int failures);
    void askForUserInfo();
    void submitUserInfo(const FacebookNode& player);

    Shared<SaveService> _saveService;
    Shared<AnalyticsService> _analytics;
    Shared<LoginModel> _loginModel;
    Shared<AnonAuthSecret> _anonymousSecret;
    Shared<SessionTokenPersistence> _sessionToken;
    Shared<AuthPersistentExternalLoginFlags> _loginFlags;
    Shared<OrxId> _orxId;
    Shared<KillSwitchService> _killSwitches;

    AuthStates _state = AuthStates::UNAUTH;
    /// The one under way, or the last.
    std::shared_ptr<SignIn> _signIn;
    int _stay = 0;
    bool _isAuthenticated = false;
    SignIn::Proof _proof = SignIn::Proof::asItIs;
    bool _isWaitingForSave = false;
    bool _isChangingAccount = false;
    OnRefusal _onRefusal = OnRefusal::tryAgain;
    bool _isAwaitingPlayer = false;
    /// Since the last session.
    int _attempts = 0;
    double _sessionStart = 0;
    /// How many sessions in a row were refused as soon as they had begun.
    int _shortSessions = 0;
    /// The next sign-in, when it has to wait.
    Alarm _retry;
    /// 0 before the first session.
    double _refreshMs = 0;
    Alarm _refresh;
};

} // namespace brisnel
