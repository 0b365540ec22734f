#include "brisnel/common/auth/AuthService.h"

#include "brisnel/common/SaveService.h"
#include "brisnel/common/analytics/AnalyticsEvents.h"
#include "brisnel/common/analytics/AnalyticsService.h"
#include "brisnel/common/killswitch/KillSwitchService.h"
#include "brisnel/common/rest/GameServerCommand.h"
#include "brisnel/common/rest/RestEvents.h"
#include "brisnel/deviceid/DeviceIdService.h"
#include "brisnel/login/LoginEvents.h"
#include "platform/runtime/Loop.h"

#include <ctime>

namespace brisnel {
namespace {

using platform::bound;
using platform::Event;
using platform::record;

constexpr double hourMs = 3'600'000;
/// Of a session whose end nobody knows.
constexpr double defaultSessionMs = 2 * hourMs;
constexpr double PERCENTAGE_SESSION_LENGTH_TO_REFRESH = 0.75;
constexpr int MAX_REAUTH_ATTEMPTS_BEFORE_THROTTLING = 2;
constexpr double throttleMs = 2000;
constexpr double longestThrottleMs = 15'000;
/// A session that is refused so soon was none.
constexpr double shortSessionMs = 60'000;

/// What goes with each way to sign in.
struct SignIn {
    AuthStates state;
    const char* request;
    const char* success;
    const char* failure;
    /// None for the anonymous one.
    std::optional<LoginEndpointType> endpoint;
};

constexpr SignIn anonymous{AuthStates::REQUESTING_ANON_AUTH, RestServiceCommandEvent::ORX_OAUTH,
                           RestEvents::ORX_OAUTH_ANON_SUCCESS, RestEvents::ORX_OAUTH_ANON_FAIL, std::nullopt};
constexpr SignIn facebook{AuthStates::REQUESTING_FACEBOOK_AUTH, RestServiceCommandEvent::ORX_OAUTH_FACEBOOK,
                          RestEvents::ORX_OAUTH_FACEBOOK_SUCCESS, RestEvents::ORX_OAUTH_FACEBOOK_FAILURE,
                          LoginEndpointType::FACEBOOK};
constexpr SignIn google{AuthStates::REQUESTING_GOOGLE_AUTH, RestServiceCommandEvent::ORX_OAUTH_GOOGLE,
                        RestEvents::ORX_OAUTH_GOOGLE_SUCCESS, RestEvents::ORX_OAUTH_GOOGLE_FAILURE,
                        LoginEndpointType::GOOGLE};

/// None in a state where no sign-in is under way.
const SignIn* signInOf(AuthStates state) {
    for (const SignIn* signIn : {&anonymous, &facebook, &google})
        if (signIn->state == state)
            return signIn;
    return nullptr;
}

/// What analytics call an answer that nobody expected in that state.
const char* surpriseIn(AuthStates state) {
    return state == AuthStates::UNAUTH       ? "error_unexpected_unauth"
           : state == AuthStates::AUTHORIZED ? "error_unexpected_authorized"
                                             : "error_unexpected_requesting_authorization";
}

/// As in "Sat Jan 02 2027".
std::string today() {
    const auto seconds = static_cast<std::time_t>(platform::Clock::current().wallTime() / 1000);
    std::tm date{};
    char text[32];
    std::strftime(text, sizeof text, "%a %b %d %Y", localtime_r(&seconds, &date));
    return text;
}

} // namespace

void AuthService::describe(platform::Description<AuthService>& service) {
    service.inject<&AuthService::_saveService>()
        .inject<&AuthService::_analytics>()
        .inject<&AuthService::_loginModel>()
        .inject<&AuthService::_anonymousSecret>()
        .inject<&AuthService::_sessionToken>()
        .inject<&AuthService::_loginFlags>()
        .inject<&AuthService::_orxId>()
        .inject<&AuthService::_killSwitches>()
        .inject<&AuthService::_deviceId>()
        .inject<&AuthService::_queue>();
}

bool AuthService::beginAuth(bool isRefreshingSession) {
    if (signInOf(_state))
        _analytics->submitEventWithAutoParameters("error_unexpected_begin_auth", {"timestamp"});
    restartRefreshAlarm();
    _isRefreshingSession = isRefreshingSession;
    if (waitForSave())
        return false;
    _isWaitingForSave = false;
    if (_isChangingAccount)
        _sessionToken->clear();
    if (!_killSwitches->orxAuthEnabled && _sessionToken->value())
        onAuthorizedWithToken(sessionToken(), defaultSessionMs);
    else
        chooseSignIn();
    return true;
}

void AuthService::changeAccount() {
    _isChangingAccount = true;
    beginAuth();
}

void AuthService::restartRefreshAlarm() {
    if (_refreshAlarm)
        _refreshAlarm->stop();
    if (_refreshMs > 0)
        _refreshAlarm = platform::after(_refreshMs, bound(this, [this] { beginAuth(true); }));
}

bool AuthService::waitForSave() {
    // Only the first start waits. One that comes meanwhile is more urgent.
    if (_isWaitingForSave || !_saveService->isSaveToServerInProgress())
        return false;
    if (_refreshAlarm)
        _refreshAlarm->stop();
    _isWaitingForSave = true;
    _saveService->saveServiceIdleNotification.addOnce(
        bound(this, [this, isRefreshing = _isRefreshingSession] { beginAuth(isRefreshing); }));
    return true;
}

void AuthService::chooseSignIn() {
    for (const LoginEndpointType type : {LoginEndpointType::FACEBOOK, LoginEndpointType::GOOGLE})
        if (_loginModel->isEndpointLoggedIn(type) && !_loginFlags->isEndpointEnabled(type))
            _loginModel->endpoint(type)->logOut();

    const SignIn& signIn = _loginModel->isEndpointLoggedIn(LoginEndpointType::GOOGLE)     ? google
                           : _loginModel->isEndpointLoggedIn(LoginEndpointType::FACEBOOK) ? facebook
                                                                                          : anonymous;
    if (!signIn.endpoint)
        _loginFlags->clear();
    _state = signIn.state;
    ++_attempts;
    ++_signIns;
    bus().dispatchEvent(RestServiceCommandEvent(signIn.request));
}

void AuthService::reauthenticate(std::function<void()> onSucceeded, std::function<void()> onFailed) {
    _waiting.push_back({std::move(onSucceeded), std::move(onFailed)});
    if (isAuthenticationPending())
        return;
    // Otherwise it would be taken for a session again while signing in is switched off.
    _sessionToken->clear();
    _state = AuthStates::UNAUTH;
    const bool wasShort = platform::Clock::current().sinceStart() - _sessionStart < shortSessionMs;
    _shortSessions = wasShort ? _shortSessions + 1 : 0;
    signInAfter(_shortSessions);
}

void AuthService::onAuthFlowSuccessHandler(const nlohmann::json& answer) {
    const std::string orxId = sorbel::textIn(answer, "orxId");
    _isChangingAccount = false;
    if (std::exchange(_orxId->value, orxId) != orxId) {
        _isAuthenticated = false;
        // Nobody is to use the other account's session for this one.
        _sessionToken->clear();
    }

    const SignIn* signIn = signInOf(_state);
    // An answer without the secret doesn't make the stored one wrong, and no other way leads to the account.
    if (const std::string secret = sorbel::textIn(answer, "anonymousSecret"); signIn == &anonymous && !secret.empty())
        _anonymousSecret->setValue(secret);
    if (signIn == &facebook)
        askForUserInfo();
    if (signIn)
        bus().dispatchEvent(Event(signIn->success));
    else
        _analytics->submitEventWithAutoParameters(surpriseIn(_state), {"timestamp"});

    _state = AuthStates::REQUESTING_AUTHORIZATION;
    proto::AuthRequest request{
        .orxId = orxId, .accessCode = sorbel::textIn(answer, "code"), .deviceId = _deviceId->deviceId()};
    bus().dispatchEvent(
        RestServiceCommandEvent(RestServiceCommandEvent::AUTHORIZE, record({{"authRequest", proto::write(request)}})));
}

void AuthService::onAuthorizedHandler(const proto::AuthResponse& answer) {
    const double sessionMs = answer.tokenExpiry * hourMs;
    onAuthorizedWithToken(answer.sessionToken, sessionMs > 0 ? sessionMs : defaultSessionMs);
}

void AuthService::onAuthorizedWithToken(const std::string& token, double sessionMs) {
    _sessionToken->setValue(token);
    _sessionStart = platform::Clock::current().sinceStart();
    _state = AuthStates::AUTHORIZED;
    if (!_isAuthenticated)
        onFirstAuthorization(sessionMs);
    _attempts = 0;
    for (const Waiting& waiting : std::exchange(_waiting, {}))
        platform::Loop::current().guard(waiting.onSucceeded);
    _queue->run();
    if (_saveService->shouldCommit())
        _saveService->commitToServer();
}

void AuthService::onFirstAuthorization(double sessionMs) {
    _refreshMs = PERCENTAGE_SESSION_LENGTH_TO_REFRESH * sessionMs;
    restartRefreshAlarm();
    bus().tell(Authenticated{orxId()});
    _isAuthenticated = true;
    _analytics->submitEventWithAutoParameters(AnalyticsEvents::SESSION_START, {"xp", "level", "coins", "diamonds"});
    if (PersistentKeyStringValue firstInstall("FIRST_INSTALL"); !firstInstall.value()) {
        _analytics->submitEventWithAutoParameters(AnalyticsEvents::EVT_APP_START_AFTERINSTALL);
        firstInstall.setValue(today());
    }
}

bool AuthService::onFailure(bool isTokenRefused) {
    const SignIn* signIn = signInOf(std::exchange(_state, AuthStates::UNAUTH));
    for (const Waiting& waiting : std::exchange(_waiting, {}))
        platform::Loop::current().guard(waiting.onFailed);
    if (!signIn)
        return true;
    const bool isChange = signIn->endpoint && std::exchange(_isChangingAccount, false);
    const bool isRepeated = signIn->endpoint && !isChange && (_isRefreshingSession || isTokenRefused);
    if (isRepeated)
        bus().tell(RepeatLogin{*signIn->endpoint});
    else
        bus().dispatchEvent(Event(signIn->failure));
    return !isChange && !isRepeated;
}

void AuthService::signInAfter(int failures) {
    const auto start = [this] {
        if (!isAuthenticationPending() && !beginAuth(true))
            onFailure();
    };
    if (_retry)
        _retry->stop();
    if (failures < MAX_REAUTH_ATTEMPTS_BEFORE_THROTTLING)
        start();
    else
        _retry = platform::after(std::min(failures * throttleMs, longestThrottleMs), bound(this, start));
}

void AuthService::signInNow() {
    if (_retry && _retry->isRunning())
        signInAfter(0);
}

void AuthService::askForUserInfo() {
    bus().once(bound<&AuthService::submitUserInfo>(this));
    bus().tell(GetFacebookNode{"me"});
}

void AuthService::submitUserInfo(const FacebookNode& player) {
    const std::string& gender = player.gender;
    std::vector<AnalyticsData> info{{gender == "female" ? "f" : gender == "male" ? "m" : "u", "gender"}};
    // As in "en_GB", of which the country counts.
    const std::string& locale = player.locale;
    const std::string country = locale.substr(locale.size() - std::min<std::size_t>(locale.size(), 2));
    if (!country.empty() && country != "AR" && country != "LA")
        info.push_back({country, "locale"});
    _analytics->submitEvent(AnalyticsEvents::USER_INFO, info);
}

} // namespace brisnel
