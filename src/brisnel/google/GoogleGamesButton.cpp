/*
 * Keeps the button visible just while its event leads somewhere, checked on registration and again
 * at login, logout and resume.
 */
#include "brisnel/google/GoogleGamesButton.h"

#include "brisnel/common/events/QuestEvents.h"
#include "brisnel/login/LoginEvents.h"
#include "sorbel/game/GameEvents.h"

namespace brisnel {

void GoogleGamesButtonMediator::onRegister() {
    bus().on<GoogleLoggedIn, GoogleLoggedOut, GameResumed>(bound<&GoogleGamesButtonMediator::update>(this));
    update();
}

void GoogleGamesButtonMediator::update() {
    view().element()->setVisible(isWanted());
}

bool GoogleGamesButtonMediator::isWanted() const {
    const bool isSignedIn = _games->isLoggedIn();
    // An offer to sign in goes away once the player has done so, while the other buttons can stay.
    if (view().sends(OfferLogin::TYPE))
        return _games->isLoginAvailable() && !isSignedIn;
    if (view().sends(OpenQuests::TYPE) && !_switches->questsEnabled)
        return false;
    return _games->isLoginAvailable() || isSignedIn;
}

} // namespace brisnel
