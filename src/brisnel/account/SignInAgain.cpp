/*
 * Renews a sign-in that is no longer accepted. The first request logs out and in again without
 * asking; if another comes before a session was given, or login isn't available, the player is
 * asked instead. Both ways end in beginAuth() or in leaving the linked game. _isUnderWay keeps
 * further requests out meanwhile, so each ending has to clear it.
 */
#include "brisnel/account/SignInAgain.h"

#include "brisnel/account/AwaitSignIn.h"
#include "brisnel/common/events/AlertEvents.h"
#include "sorbel/core/TextLocalizer.h"

namespace brisnel {

void SignInAgain::onCreated() {
    _bus->on(bound<&SignInAgain::repeat>(this));
    _bus->on(bound(this, [this](const LoginMissing& event) {
        if (_isUnderWay)
            return;
        _network = event.endpoint;
        ask();
    }));
    // A session proves that the repeated sign-in was good, so the next request may be tried
    // without asking again.
    _bus->on<SessionGiven>(bound(this, [this] { _isRepeated = false; }));
}

void SignInAgain::repeat(const RepeatLogin& event) {
    // Several requests can fail for the same reason.
    if (_isUnderWay || !_logins->endpoint(event.endpoint))
        return;
    _network = event.endpoint;
    if (_isRepeated || !endpoint().isLoginAvailable())
        ask();
    else
        signOutFirst();
}

void SignInAgain::signOutFirst() {
    _isUnderWay = true;
    if (!endpoint().isLoggedIn())
        return signIn();
    // Waits before logging out, so that a quick answer isn't missed. If none comes within the
    // limit, the sign-in goes ahead all the same.
    _outcome.wait({{endpoint().outcomes().loggedOut, [this] { signIn(); }}}, longestLogoutMs, [this] { signIn(); });
    endpoint().logOut();
}

void SignInAgain::signIn() {
    awaitSignIn(_outcome, endpoint().outcomes(), [this] { onSignedIn(); }, [this] { fail(); });
    endpoint().logIn();
}

void SignInAgain::onSignedIn() {
    _bus->tell(CloseCover{});
    _isUnderWay = false;
    _isRepeated = true;
    _session->beginAuth();
}

void SignInAgain::fail() {
    _bus->tell(CloseCover{});
    endpoint().logOut();
    _isUnderWay = false;
    // The player may be signed in elsewhere, too, with an account that opens the same game.
    _session->beginAuth();
}

void SignInAgain::ask() {
    _isUnderWay = true;
    // The network may only have been late.
    _outcome.waitForPlayer({{endpoint().outcomes().loggedIn, [this] {
                                 _bus->tell(WithdrawNativeAlert{.owner = this});
                                 onSignedIn();
                             }}});
    const TextLocalizer& texts = *TextLocalizer::current();
    const Record parameters{{"login_type", texts.getText("login_type_" + std::string(nameOf(_network)))}};
    // Signed in, but not with the account that opens this game: the player then reads a different
    // text from the one for a missing sign-in.
    const bool isSomebodyElse = endpoint().isLoggedIn() && !_chosen->isPlayerIn(_network);
    const char* const reason = isSomebodyElse ? "login_missing_other_text" : "login_missing_text";
    _bus->tell(ShowNativeAlert{{.title = texts.getText("login_missing_title"),
                                .message = texts.getTextWithNamedParameters(reason, parameters),
                                .buttonLabel = texts.getText("login_missing_again"),
                                .button2Label = texts.getText("login_missing_other_game"),
                                .buttonHandler = [this] { signOutFirst(); },
                                .button2Handler = [this] { playThisDevicesGame(); },
                                .owner = this}});
}

void SignInAgain::playThisDevicesGame() {
    // Stops listening first; a late sign-in would otherwise still run onSignedIn() and begin a
    // session for the game that is being left.
    _outcome.stop();
    _isUnderWay = _isRepeated = false;
    _bus->tell(LeaveLinkedGame{_network});
}

} // namespace brisnel
