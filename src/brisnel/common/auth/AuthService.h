#pragma once

#include "brisnel/common/auth/StoredCredentials.h"
#include "brisnel/common/events/FacebookEvents.h"
#include "platform/context/Command.h"
#include "platform/runtime/Timer.h"
#include "proto/Auth.h"

#include <nlohmann/json_fwd.hpp>

#include <functional>

namespace brisnel {

class AnalyticsService;
class DeviceIdService;
class GameServerCommandQueue;
class SaveService;
struct KillSwitchService;

enum class AuthStates {
    UNAUTH,
    REQUESTING_ANON_AUTH,
    REQUESTING_FACEBOOK_AUTH,
    REQUESTING_GOOGLE_AUTH,
    REQUESTING_AUTHORIZATION,
    AUTHORIZED
};

constexpr bool isPending(AuthStates state) {
    return state != AuthStates::UNAUTH && state != AuthStates::AUTHORIZED;
}

/// Asks for a sign-in, maybe for the sake of an old session.
struct BeginAuth {
    static constexpr const char* TYPE = "AuthEvent_BeginAuth";
    bool isRefreshingSession = false;
};

/// The account has its first session of this run.
struct Authenticated {
    static constexpr const char* TYPE = "AuthEvent_AUTHENTICATED";
    std::string orxId;
};

/// The player's session. It signs in at the account service, gets a session of the game server, and renews it in time.
/// The requests themselves are commands, which report back.
class AuthService : public platform::Described<AuthService, platform::Actor> {
public:
    static void describe(platform::Description<AuthService>& service);

    /// Starts to sign in. False when it has to wait until the changes that are on their way have arrived.
    bool beginAuth(bool isRefreshingSession = false);
    /// Starts to sign in as the player has chosen by now, which may be with another account. When that is refused, an
    /// event tells so, and nobody is signed in.
    void changeAccount();
    /// Until that has begun.
    bool isChangingAccount() const { return _isChangingAccount; }
    /// The game server doesn't know the session any more. Signs in anew, unless that is under way, and calls one of the
    /// two back. When one session after the other is refused, that takes longer.
    void reauthenticate(std::function<void()> onSucceeded, std::function<void()> onFailed);

    AuthStates state() const { return _state; }
    /// None before the first session, of any run.
    const std::string& sessionToken() const { return _sessionToken->text(); }
    const std::string& orxId() const { return _orxId->value; }
    const std::string& anonymousSecret() const { return _anonymousSecret->text(); }
    /// Whether the current account has had a session in this run.
    bool isAuthenticated() const { return _isAuthenticated; }
    bool isAuthenticationPending() const { return isPending(_state); }
    bool isRefreshingSession() const { return _isRefreshingSession; }

    // What the commands report.

    /// How many sign-ins have begun. Answers to an earlier one than the last don't count any more.
    int signIns() const { return _signIns; }

    /// The account service knows the player: its answer has the account, and the code for a session.
    void onAuthFlowSuccessHandler(const nlohmann::json& answer);
    /// The game server has given a session.
    void onAuthorizedHandler(const proto::AuthResponse& answer);
    /// One of the two has refused, maybe because the token of another network isn't good any more. False when somebody
    /// else takes care of what comes next.
    bool onFailure(bool isTokenRefused = false);
    /// Tries again: at once after the first refusal, and then after a delay that grows for a while.
    void signInAgain() { signInAfter(_attempts); }
    /// The player doesn't want to wait for that any longer. Does nothing when nobody waits.
    void signInNow();

private:
    struct Waiting {
        std::function<void()> onSucceeded;
        std::function<void()> onFailed;
    };

    void restartRefreshAlarm();
    bool waitForSave();
    void chooseSignIn();
    void signInAfter(int failures);
    void askForUserInfo();
    void submitUserInfo(const FacebookNode& player);
    void onAuthorizedWithToken(const std::string& token, double sessionMs);
    void onFirstAuthorization(double sessionMs);

    std::shared_ptr<SaveService> _saveService;
    std::shared_ptr<AnalyticsService> _analytics;
    std::shared_ptr<LoginModel> _loginModel;
    std::shared_ptr<AnonAuthSecret> _anonymousSecret;
    std::shared_ptr<SessionTokenPersistence> _sessionToken;
    std::shared_ptr<AuthPersistentExternalLoginFlags> _loginFlags;
    std::shared_ptr<OrxId> _orxId;
    std::shared_ptr<KillSwitchService> _killSwitches;
    std::shared_ptr<DeviceIdService> _deviceId;
    std::shared_ptr<GameServerCommandQueue> _queue;

    AuthStates _state = AuthStates::UNAUTH;
    bool _isAuthenticated = false;
    bool _isRefreshingSession = false;
    bool _isWaitingForSave = false;
    bool _isChangingAccount = false;
    /// Since the last session.
    int _attempts = 0;
    int _signIns = 0;
    double _sessionStart = 0;
    /// How many sessions in a row were refused as soon as they had begun.
    int _shortSessions = 0;
    /// The next sign-in, when it has to wait.
    std::shared_ptr<platform::Timer> _retry;
    /// 0 before the first session.
    double _refreshMs = 0;
    std::shared_ptr<platform::Timer> _refreshAlarm;
    std::vector<Waiting> _waiting;
};

class BeginAuthCommand : public platform::CommandOn<BeginAuthCommand, BeginAuth> {
public:
    void execute(const BeginAuth& event) override { _service->beginAuth(event.isRefreshingSession); }

private:
    platform::Shared<AuthService> _service;
};

} // namespace brisnel
