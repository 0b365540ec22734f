#include "brisnel/account/AccountSwitch.h"

#include "brisnel/account/AwaitSignIn.h"
#include "brisnel/account/GoHomeAfterAuthorizationIsCompleteCommand.h"
#include "brisnel/account/SaveFirst.h"
#include "brisnel/common/analytics/AnalyticsEvents.h"
#include "brisnel/common/analytics/AnalyticsService.h"
#include "brisnel/common/events/AlertEvents.h"
#include "brisnel/common/events/InterstitialEvents.h"
#include "brisnel/common/events/PlayerEvents.h"
#include "brisnel/common/events/TournamentEvents.h"
#include "platform/context/CommandMap.h"

namespace brisnel {
namespace {

/// Signing out needs no answer, since the flags say that nobody is signed in there any more.
constexpr double longestLogoutMs = 5000;

} // namespace

void AccountSwitch::onCreated() {
    _bus->on(bound<&AccountSwitch::replace>(this));
    _bus->on(bound<&AccountSwitch::logOut>(this));
    _bus->on(bound<&AccountSwitch::repeat>(this));
    _bus->on<PlayerLeaves>(bound<&AccountSwitch::leaveScreen>(this));
    _bus->on<SessionGiven>(bound(this, [this] { _repeated.reset(); }));
    _bus->on<PlayedElsewhere>(bound<&AccountSwitch::onPlayedElsewhere>(this));
    _bus->on<ReloadPlayer>(bound<&AccountSwitch::playHere>(this));
}

// ---- To another one

void AccountSwitch::replace(const ReplaceAccount& event) {
    const LoginEndpointType type = event.endpoint;
    const bool isGoogle = type == LoginEndpointType::GOOGLE;
    closeDialogs();
    constexpr double longestSignInMs = 30'000;
    const auto stay = [this, type] { onReplaceRefused(type); };
    _outcome.wait({{isGoogle ? GoogleSignedIn::TYPE : FacebookSignedIn::TYPE, [this, type] { onReplaced(type); }},
                   {isGoogle ? GoogleSignInFailed::TYPE : FacebookSignInFailed::TYPE, stay}},
                  longestSignInMs, stay);
    _flags->setEndpointEnabled(type, true);
    _bus->tell(OpenCover{});
    _session->changeAccount();
}

void AccountSwitch::onReplaced(LoginEndpointType type) {
    if (type == LoginEndpointType::FACEBOOK)
        Shared<AnalyticsService>()->submitEventWithPlayer(AnalyticsEvents::FACEBOOK_REPLACE_ACCEPT);
    _bus->tell(CloseCover{});
    _views->dialogManager().removeAllDialogs();
    _waitingDialogs->clear();
    _bus->tell(LoginSucceeded{type});
}

void AccountSwitch::onReplaceRefused(LoginEndpointType type) {
    _bus->tell(CloseCover{});
    _flags->setEndpointEnabled(type, false);
    _bus->tell(LoginFailed{type});
    _session->beginAuth();
}

// ---- Back

void AccountSwitch::logOut(const StartLogout& event) {
    if (_logins->endpoint(event.endpoint))
        leave(event.endpoint, [this] { stay(); });
}

void AccountSwitch::leave(LoginEndpointType type, const std::function<void()>& onUnsaved) {
    // Each end of this leads home.
    _screens->justUnloadScreen();
    _bus->tell(LeaveTournament{});
    saveFirst(_outcome, [this, type] { signOut(type); }, onUnsaved);
}

void AccountSwitch::stay() {
    goHome();
    _bus->tell(ShowInGameAlert{{.title = "base_alert_network_error_title",
                                .message = "base_alert_network_error_message",
                                .buttonLabel = "label_ok"}});
}

void AccountSwitch::signOut(LoginEndpointType type) {
    closeDialogs();
    _bus->tell(DisposeActiveBanners{});
    const auto endpoint = _logins->endpoint(type);
    const auto goOn = [this] { onSignedOut(); };
    _outcome.wait({{endpoint->outcomes().loggedOut, goOn}}, longestLogoutMs, goOn);
    // Whoever is signed out without having chosen that is asked to sign in again at the next start.
    _flags->setEndpointEnabled(type, false);
    endpoint->logOut();
}

void AccountSwitch::onSignedOut() {
    _session->changeAccount();
    goHome();
}

// ---- Again

void AccountSwitch::repeat(const RepeatLogin& event) {
    const LoginEndpointType type = event.endpoint;
    const auto endpoint = _logins->endpoint(type);
    if (!endpoint)
        return;
    if (std::exchange(_repeated, type) || !endpoint->isLoginAvailable())
        return giveUp(type);
    const auto goOn = [this, type, accountId = endpoint->accountId()] { signInAgain(type, accountId); };
    _outcome.wait({{endpoint->outcomes().loggedOut, goOn}}, longestLogoutMs, goOn);
    endpoint->logOut();
}

void AccountSwitch::signInAgain(LoginEndpointType type, const std::string& accountId) {
    const auto endpoint = _logins->endpoint(type);
    const auto goOn = [this, type, endpoint, accountId] {
        // Another person is to be asked first, as everywhere.
        if (endpoint->accountId() != accountId)
            return giveUp(type);
        _bus->tell(CloseCover{});
        _session->beginAuth();
    };
    awaitSignIn(_outcome, endpoint->outcomes(), goOn, [this, type] { giveUp(type); });
    endpoint->logIn();
}

void AccountSwitch::giveUp(LoginEndpointType type) {
    _bus->tell(CloseCover{});
    _repeated.reset();
    // Without a sign-in nobody can play that account, let alone save it. What it has won waits here for the next one.
    leave(type, [this, type] { signOut(type); });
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
