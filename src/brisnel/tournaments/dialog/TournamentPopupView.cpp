/*
 * Lets the back key do what a popup's first button does, as long as the popup is visible and not
 * closed.
 */
#include "brisnel/tournaments/dialog/TournamentPopupView.h"

#include "sorbel/game/GameEvents.h"

namespace brisnel {

void TournamentPopupView::onInitialize() {
    _bus->on<BackKeyPressed>(bound<&TournamentPopupView::onBackKey>(this));
}

void TournamentPopupView::addButton(UIButton& button, Callback<void()> onPressed) {
    // Buttons added later don't replace it.
    if (!_onBackKey)
        _onBackKey = onPressed;
    button.clicked.add(std::move(onPressed));
}

void TournamentPopupView::onBackKey() {
    if (element()->isVisible() && !isClosed())
        _onBackKey();
}

} // namespace brisnel
