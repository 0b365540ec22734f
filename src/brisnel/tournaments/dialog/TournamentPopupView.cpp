#include "brisnel/tournaments/dialog/TournamentPopupView.h"

#include "sorbel/game/GameEvents.h"

namespace brisnel {

using platform::bound;

void TournamentPopupView::onInitialize() {
    for (const char* state : {"intro", "outro"})
        _position->setUpDisplayState(state);
    _bus->on<sorbel::BackKeyPressed>(bound<&TournamentPopupView::onBackKey>(this));
}

void TournamentPopupView::addButton(std::shared_ptr<sorbel::UIButton> button, platform::Callback<void()> onPressed) {
    if (_buttons.empty())
        _onBackKey = onPressed;
    button->clicked.add(std::move(onPressed));
    button->hide();
    _buttons.push_back(std::move(button));
}

void TournamentPopupView::onPlacedInFront() {
    Described::onPlacedInFront();
    _position->playDisplayState("intro", bound<&TournamentPopupView::showButtons>(this));
}

void TournamentPopupView::showButtons() {
    for (const auto& button : _buttons)
        button->show();
}

void TournamentPopupView::onBackKey() {
    if (element()->isVisible() && !_isLeaving)
        _onBackKey();
}

void TournamentPopupView::leave(platform::Callback<void()> onClosed) {
    _isLeaving = true;
    for (const auto& button : _buttons)
        button->setEnabled(false);
    _position->playDisplayState("outro", bound(this, [this, onClosed] {
                                    close();
                                    if (onClosed)
                                        onClosed();
                                }));
}

} // namespace brisnel
