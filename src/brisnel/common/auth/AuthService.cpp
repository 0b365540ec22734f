/*
 * Signs the player in and keeps a session alive, as a state machine that beginAuth() enters for
 * first starts, renewals, retries and account changes alike. An attempt runs through a SignIn
 * object, whose signals lead to onAccount(), then onSession() and onAuthorized(), or to
 * onRefused(). The first session of an account arms the renewal alarm; repeated failures arm the
 * retry alarm, with growing delays. Shared state decides what an answer means: _state tells which
 * service refused, _isChangingAccount whether the old session may go on, and _isAuthenticated
 * whether a session is a first one or a renewal.
 */
#include "brisnel/common/auth/AuthService.h"

#include "brisnel/common/SaveService.h"
#include "brisnel/common/analytics/AnalyticsEvents.h"
#include "brisnel/common/analytics/AnalyticsService.h"
#include "brisnel/common/events/FacebookEvents.h"
#include "brisnel/common/events/PlayerEvents.h"
#include "brisnel/common/killswitch/KillSwitchService.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/common/rest/HttpStatus.h"
#include "brisnel/common/rest/Server.h"
#include "brisnel/error/ErrorHandlingService.h"
#include "brisnel/login/LoginEvents.h"
#include "platform/runtime/Clock.h"

#include <fmt/format.h>

#include <algorithm>
#include <ctime>

namespace brisnel {
namespace {

constexpr double hourMs = 3'600'000;
/// Of a session whose end nobody knows.
constexpr double defaultSessionMs = 2 * hourMs;
constexpr double PERCENTAGE_SESSION_LENGTH_TO_REFRESH = 0.75;
constexpr int MAX_REAUTH_ATTEMPTS_BEFORE_THROTTLING = 2;
constexpr double throttleMs = 2000;
constexpr double longestThrottleMs = 15'000;
/// A session that is refused so soon was none.
constexpr double shortSessionMs = 60'000;

/// As in "Sat Jan 02 2027".
std::string today() {
    const auto seconds = static_cast<std::time_t>(Clock::current().wallTime() / 1000);
    std::tm date{};
    char text[32];
    std::strftime(text, sizeof text, "%a %b %d %Y", localtime_r(&seconds, &date));
    return text;
}

} // namespace

AuthService::AuthService() = default;

void AuthService::onCreated() {
    const Shared<Bus> bus;
    bus->on(bound(this, [this](const BeginAuth& wish) {
        beginAuth(wish.isRefreshingSession ? SignIn::Proof::renewed : SignIn::Proof::asItIs);
    }));
}

bool AuthService::beginAuth(SignIn::Proof proof) {
    if (isAuthenticationPending() && _state != AuthStates::REQUESTING_AUTHORIZATION)
        _analytics->submitEventWithAutoParameters("error_unexpected_begin_auth", {"timestamp"});
    _retry.stop();
    refreshInTime();
    _isAwaitingPlayer = false;
    // Has to precede waitForSave(), which copies it for the postponed start.
    _proof = proof;
    if (waitForSave())
        return false;
    // A postponed start that this one has overtaken finds the flag down and does nothing.
    _isWaitingForSave = false;
    // Nobody hears of an earlier attempt any more.
    _signIn = nullptr;
    // With the token gone, the branch below can't take the old account's session for the new one.
    if (_isChangingAccount)
        _sessionToken->clear();
    // With orxAuthEnabled off, a stored token counts as a session without any request; without a
    // token the player is signed in all the same.
    if (!_killSwitches->orxAuthEnabled && _sessionToken->value())
        onAuthorized(sessionToken(), defaultSessionMs);
    else
        signIn();
    return true;
}

void AuthService::changeAccount(OnRefusal onRefusal) {
    // All that it has is about the player who leaves.
    _analytics->flush();
    _isChangingAccount = true;
    _onRefusal = onRefusal;
    beginAuth();
}

void AuthService::keepAccount() {
    _isChangingAccount = false;
    // beginAuth() drops the attempt only when no save holds it up, so it is ended here already.
    _signIn = nullptr;
    beginAuth();
}

void AuthService::refreshInTime() {
    if (_refreshMs > 0)
        _refresh.set(_refreshMs, bound(this, [this] { beginAuth(SignIn::Proof::renewed); }));
}

bool AuthService::waitForSave() {
    // Only the first start waits. One that comes meanwhile is more urgent.
    if (_isWaitingForSave || !_saveService->isSaveToServerInProgress())
        return false;
    // The renewal would call beginAuth() as a second start, which goes ahead in spite of the save.
    _refresh.stop();
    _isWaitingForSave = true;
    _saveService->saveServiceIdleNotification.addOnce(bound(this, [this, proof = _proof] {
        // Meanwhile somebody else may have begun, or another device has the account.
        if (_isWaitingForSave)
            beginAuth(proof);
    }));
    return true;
}

void AuthService::signIn() {
    const std::optional<LoginEndpointType> network = chosenNetwork();
    signOutOthers(network);
    if (network && !_loginFlags->isPlayerIn(*network))
        return awaitPlayer(LoginMissing{*network});
    if (network)
        // Those who have played since before games kept it are known from now on.
        _loginFlags->setEndpointEnabled(*network, true);
    else
        _loginFlags->clear();
    ++_attempts;
    const SignInWay& way = wayOf(network);
    _state = way.state;
    _signIn = create<SignIn>(way, anonymousSecret());
    _signIn->accountKnown.add(bound<&AuthService::onAccount>(this));
    _signIn->succeeded.add(bound<&AuthService::onSession>(this));
    _signIn->failed.add(bound<&AuthService::onRefused>(this));
    _signIn->start(_proof);
}

// A network the player is in wins over one that was only chosen, Google before Facebook. When both
// are chosen and the player is in neither, the later assignment stays, so Facebook is returned and
// signIn() asks for that login.
std::optional<LoginEndpointType> AuthService::chosenNetwork() const {
    std::optional<LoginEndpointType> missing;
    for (const LoginEndpointType type : {LoginEndpointType::GOOGLE, LoginEndpointType::FACEBOOK}) {
        // Two of them open the same game, so one sign-in is enough.
        if (_loginFlags->isPlayerIn(type))
            return type;
        if (_loginFlags->isEndpointEnabled(type) && _loginModel->endpoint(type))
            missing = type;
    }
    return missing;
}

void AuthService::signOutOthers(std::optional<LoginEndpointType> chosen) const {
    for (const auto& [type, endpoint] : _loginModel->endpoints())
        if (type != chosen && endpoint->isLoggedIn() && !_loginFlags->isPlayerIn(type))
            endpoint->logOut();
}

/// Nobody changes the player's game but the player.
template <class Content>
void AuthService::awaitPlayer(const Content& wish) {
    _state = AuthStates::UNAUTH;
    _isAwaitingPlayer = true;
    bus().tell(wish);
}

void AuthService::onAccount(const SignIn::Account& account) {
    // From here on the new account counts as the current one: a failure at the game server is
    // retried, even with OnRefusal::tell.
    _isChangingAccount = false;
    // Stores the new id and compares the one before. For another account onAuthorized() then takes
    // the path of a first session, not of a renewal.
    if (std::exchange(_orxId->value, account.id) != account.id) {
        _isAuthenticated = false;
        // Nobody is to use the other account's session for this one.
        _sessionToken->clear();
    }
    // An answer without the secret doesn't make the stored one wrong, and no other way leads to the account.
    const SignInWay& way = _signIn->way();
    if (!way.network && !account.secret.empty())
        _anonymousSecret->setValue(account.secret);
    if (way.network == LoginEndpointType::FACEBOOK)
        askForUserInfo();
    bus().dispatchEvent(Event(way.signedIn));
    _state = AuthStates::REQUESTING_AUTHORIZATION;
}

void AuthService::onSession(const proto::AuthResponse& session) {
    // Listeners want to see the session as it was before.
    bus().tell(SessionGiven{});
    // The expiry is in hours: 4 gives 14,400,000 ms. Zero or less falls back to two hours.
    const double sessionMs = session.tokenExpiry * hourMs;
    onAuthorized(session.sessionToken, sessionMs > 0 ? sessionMs : defaultSessionMs);
}

// Also reached without a new session, from beginAuth() and onRefused() with the stored token. The
// length counts only for a first session; a renewal keeps the period that was set then.
void AuthService::onAuthorized(const std::string& token, double sessionMs) {
    _sessionToken->setValue(token);
    _sessionStart = Clock::current().sinceStart();
    _state = AuthStates::AUTHORIZED;
    _attempts = 0;
    Shared<ErrorHandlingService>()->withdraw(*this);
    if (_isAuthenticated)
        bus().tell(SessionRenewed{});
    else
        onFirstAuthorization(sessionMs);
    server().onSession();
    if (_saveService->shouldCommit())
        _saveService->commitToServer();
}

void AuthService::onFirstAuthorization(double sessionMs) {
    ++_stay;
    // A session of 4 hours is renewed after 3.
    _refreshMs = PERCENTAGE_SESSION_LENGTH_TO_REFRESH * sessionMs;
    refreshInTime();
    // Only then it is known what the player has.
    bus().once<PlayerLoaded>(bound<&AuthService::tellOfStart>(this));
    bus().tell(Authenticated{orxId()});
    _isAuthenticated = true;
    if (PersistentKeyStringValue firstInstall("FIRST_INSTALL"); !firstInstall.value()) {
        _analytics->submitEventWithAutoParameters(AnalyticsEvents::EVT_APP_START_AFTERINSTALL);
        firstInstall.setValue(today());
    }
}

void AuthService::tellOfStart() {
    _analytics->submitEventWithAutoParameters(AnalyticsEvents::SESSION_START, {"xp", "level", "coins", "diamonds"});
}

void AuthService::onRefused(const RestAnswer& refusal) {
    // The old state still tells who refused: before onAccount() it was the account service, after
    // it the game server.
    const bool isRefusedThere = std::exchange(_state, AuthStates::UNAUTH) != AuthStates::REQUESTING_AUTHORIZATION;
    const SignInWay& way = _signIn->way();
    const bool isFinal = _isChangingAccount && _onRefusal == OnRefusal::tell;
    if (isRefusedThere && !isFinal && way.network && refusal.status == HTTP_401_UNAUTHORIZED)
        return awaitPlayer(RepeatLogin{*way.network});
    // Nobody can sign in now. The session goes on until the game server refuses it.
    if (_isAuthenticated && !_isChangingAccount && !isRefusal(refusal.status) && _sessionToken->value())
        return onAuthorized(sessionToken(), defaultSessionMs);
    if (isRefusedThere)
        bus().dispatchEvent(Event(way.failed));
    if (isRefusedThere && isFinal)
        return;

    constexpr int attemptsBeforeAlert = 3;
    if ((!_isAuthenticated || _isChangingAccount) && _attempts >= attemptsBeforeAlert)
        Shared<ErrorHandlingService>()->displayNetworkError(
            fmt::format("The sign-in fails: status {}. {}", refusal.status, refusal.failure), [this] { signInNow(); },
            this);
    // From the second failure on this sets the alarm, without which the signInNow() of the alert
    // would do nothing.
    signInAfter(_attempts);
}

// Below two failures the next attempt starts at once. Two wait 2 * 2000 = 4000 ms, seven 14,000,
// and from eight on the limit of 15,000 holds.
void AuthService::signInAfter(int failures) {
    if (failures < MAX_REAUTH_ATTEMPTS_BEFORE_THROTTLING)
        beginAuth(SignIn::Proof::renewed);
    else
        _retry.set(std::min(failures * throttleMs, longestThrottleMs),
                   bound(this, [this] { beginAuth(SignIn::Proof::renewed); }));
}

void AuthService::signInNow() {
    if (_retry.isSet())
        beginAuth(SignIn::Proof::renewed);
}

void AuthService::reauthenticate() {
    // Otherwise it would be taken for a session again while signing in is switched off.
    _sessionToken->clear();
    if (_state != AuthStates::AUTHORIZED)
        return;
    // While the next sign-in waits, a further refusal of the same session ends at the check above
    // and isn't counted twice.
    _state = AuthStates::UNAUTH;
    const bool wasShort = Clock::current().sinceStart() - _sessionStart < shortSessionMs;
    // Two sessions in a row that are each refused within a minute make the count 2, so the next
    // sign-in waits 4 seconds; a longer one sets it back to 0.
    _shortSessions = wasShort ? _shortSessions + 1 : 0;
    signInAfter(_shortSessions);
}

void AuthService::giveWay() {
    if (_state != AuthStates::AUTHORIZED)
        return;
    _state = AuthStates::PLAYED_ELSEWHERE;
    _isAuthenticated = false;
    // Neither the postponed start nor the renewal may take the account back from the other device.
    _isWaitingForSave = false;
    _refresh.stop();
    bus().tell(PlayedElsewhere{});
}

void AuthService::playHere() {
    _state = AuthStates::UNAUTH;
    _isAuthenticated = false;
    // beginAuth() would otherwise go on with the ended session while orxAuthEnabled is off.
    _sessionToken->clear();
    beginAuth();
}

bool AuthService::isHere(const std::string& account) const {
    const Shared<PlayerStatsModel> player;
    // While accounts change, orxId() can be the new one and the loaded player still the old one:
    // then this is false for both.
    return player->isInitialized() && player->id == account && orxId() == account &&
           _state != AuthStates::PLAYED_ELSEWHERE;
}

bool AuthService::isOpenedBy(LoginEndpointType network) const {
    return isHere(orxId()) && !_isChangingAccount && _loginFlags->isPlayerIn(network);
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
    // Takes at most the last two characters; the minimum keeps the subtraction from wrapping
    // around for a shorter or empty locale.
    const std::string country = locale.substr(locale.size() - std::min<std::size_t>(locale.size(), 2));
    if (!country.empty() && country != "AR" && country != "LA")
        info.push_back({country, "locale"});
    _analytics->submitEvent(AnalyticsEvents::USER_INFO, info);
}

} // namespace brisnel
