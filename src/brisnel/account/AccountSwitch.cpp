#include "brisnel/account/AccountSwitch.h"

#include "brisnel/account/GoHomeAfterAuthorizationIsCompleteCommand.h"
#include "brisnel/account/SaveFirst.h"
#include "brisnel/common/analytics/AnalyticsEvents.h"
#include "brisnel/common/analytics/AnalyticsService.h"
#include "brisnel/common/events/AlertEvents.h"
#include "brisnel/common/events/CoverEvents.h"
#include "brisnel/common/events/InterstitialEvents.h"
#include "brisnel/common/events/PlayerEvents.h"
#include "brisnel/common/events/TournamentEvents.h"
#include "brisnel/common/rest/HttpStatus.h"
#include "brisnel/save/SaveEvents.h"
#include "platform/context/CommandMap.h"

namespace brisnel {

void AccountSwitch::onCreated() {
    _bus->on(bound<&AccountSwitch::replace>(this));
    _bus->on(bound<&AccountSwitch::logOut>(this));
    _bus->on(bound<&AccountSwitch::leaveLinked>(this));
    _bus->on(bound(this, [this](const SavingFailed& failure) { _savingStatus = failure.httpStatus; }));
    _bus->on<PlayerLeaves>(bound<&AccountSwitch::leaveScreen>(this));
    _bus->on<PlayedElsewhere>(bound<&AccountSwitch::onPlayedElsewhere>(this));
    _bus->on<ReloadPlayer>(bound<&AccountSwitch::playHere>(this));
}

// ---- To another one

void AccountSwitch::replace(const ReplaceAccount& event) {
    const LoginEndpointType type = event.endpoint;
    const SignInWay& way = wayOf(type);
    closeDialogs();
    constexpr double longestSignInMs = 30'000;
    const auto stay = [this, type] { onReplaceRefused(type); };
    _outcome.wait({{way.signedIn, [this, type] { onReplaced(type); }}, {way.failed, stay}}, longestSignInMs, stay);
    _flags->setEndpointEnabled(type, true);
    _bus->tell(OpenCover{});
    _session->changeAccount(AuthService::OnRefusal::tell);
}

void AccountSwitch::onReplaced(LoginEndpointType type) {
    if (type == LoginEndpointType::FACEBOOK)
        Shared<AnalyticsService>()->submitEventWithPlayer(AnalyticsEvents::FACEBOOK_REPLACE_ACCEPT);
    // An earlier connection that has ended meanwhile opens the former game.
    for (const LoginEndpointType other : allLoginEndpointTypes)
        if (other != type && _flags->isEndpointEnabled(other))
            _flags->setEndpointEnabled(other, false);
    _bus->tell(CloseCover{});
    _views->dialogManager().removeAllDialogs();
    _waitingDialogs->clear();
    _bus->tell(LoginSucceeded{type});
}

void AccountSwitch::onReplaceRefused(LoginEndpointType type) {
    _bus->tell(CloseCover{});
    _flags->setEndpointEnabled(type, false);
    _bus->tell(LoginFailed{type});
    _session->keepAccount();
}

// ---- Back

void AccountSwitch::logOut(const StartLogout& event) {
    const LoginEndpointType type = event.endpoint;
    if (!_logins->endpoint(type))
        return;
    if (type == LoginEndpointType::FACEBOOK)
        _facebook->leave();
    leave(type, [this] { stay(); });
}

void AccountSwitch::leaveLinked(const LeaveLinkedGame& event) {
    const LoginEndpointType type = event.endpoint;
    leave(type, [this, type] { signOut(type); });
}

void AccountSwitch::leave(LoginEndpointType type, const std::function<void()>& onUnsaved) {
    _savingStatus = 0;
    // Each end of this leads home.
    _screens->justUnloadScreen();
    _bus->tell(LeaveTournament{});
    saveFirst(_outcome, [this, type] { signOut(type); }, onUnsaved);
}

void AccountSwitch::stay() {
    goHome();
    const auto tell = [this](const char* title, const char* message) {
        _bus->tell(ShowInGameAlert{{.title = title, .message = message, .buttonLabel = "label_ok"}});
    };
    if (_savingStatus == HTTP_409_CONFLICT)
        tell("multiple_session_title", "multiple_session_back_message");
    else if (_savingStatus != 0)
        tell("logout_failed_title", "logout_failed_message");
    else
        tell("base_alert_network_error_title", "base_alert_network_error_message");
}

void AccountSwitch::signOut(LoginEndpointType type) {
    closeDialogs();
    _bus->tell(DisposeActiveBanners{});
    const auto endpoint = _logins->endpoint(type);
    const auto goOn = [this] { onSignedOut(); };
    _outcome.wait({{endpoint->outcomes().loggedOut, goOn}}, longestLogoutMs, goOn);
    // Whoever is signed out without having chosen that is asked to sign in again.
    _flags->setEndpointEnabled(type, false);
    endpoint->logOut();
}

void AccountSwitch::onSignedOut() {
    _session->changeAccount();
    goHome();
}

// ---- Back from another device

void AccountSwitch::onPlayedElsewhere() {
    // Who is still starting the game here wants to play here.
    if (_screens->getCurrentScreenKey().empty())
        return _session->playHere();
    // Between two screens, nobody would see the question.
    if (!_views->currentScreenView())
        return playHere();
    closeDialogs();
    _bus->tell(ShowInGameAlert{{.title = "multiple_session_title",
                                .message = "multiple_session_message",
                                .buttonLabel = "multiple_session_button_label",
                                .buttonHandler = [this] { playHere(); }}});
}

void AccountSwitch::playHere() {
    _session->playHere();
    goHome();
}

// ---- Whatever happens

void AccountSwitch::leaveScreen() {
    if (!_screens->hasScreen())
        return;
    closeDialogs();
    goHome();
}

void AccountSwitch::closeDialogs() {
    // What waits behind them would come forward for a moment, and count as seen.
    _waitingDialogs->clear();
    // One that has to stay, or plays to its end first, stays for now.
    for (std::size_t left = _views->dialogManager().numDialogs(); left > 0; --left)
        _views->dialogManager().closeDialogInFront();
    // Some ask for the next one as they close.
    _waitingDialogs->clear();
}

void AccountSwitch::goHome() {
    // The start finds its own way.
    if (_player->id.empty())
        return;
    Shared<CommandMap>()->execute<GoHomeAfterAuthorizationIsCompleteCommand>();
}

} // namespace brisnel
