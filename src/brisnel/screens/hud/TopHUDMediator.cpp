/*
 * Connects the bar with the wallet, the outage watch and the screens that switch its buttons.
 * Balances go from the wallet's signals to the view, while switching comes in as events and ends
 * in a single hold that is either there or not. Screens that want the old state back push it on a
 * stack first.
 */
#include "brisnel/screens/hud/TopHUDMediator.h"

#include "brisnel/common/events/LobbyEvents.h"
#include "brisnel/common/events/OptionsEvents.h"

namespace brisnel {

void TopHUDMediator::onRegister() {
    // Each by itself: a roll that still goes on would end at once.
    _wallet->coinsUpdated.add(bound<&TopHUDMediator::showCoins>(this));
    _wallet->diamondsUpdated.add(bound<&TopHUDMediator::showDiamonds>(this));
    // The wallet may have been filled before the bar came, and then no signal has to follow, so
    // the amounts are fetched once here.
    if (_wallet->isInitialized()) {
        showCoins();
        showDiamonds();
    }
    _server->changed.add(bound<&TopHUDView::showOutage>(&view()));
    bus().on(bound<&TopHUDMediator::answerRequest>(this));
    bus().on(bound(this, [this](const CoinsCollected& collected) { view().flyCoins(*collected.from); }));
    hearScreens();
    view().bindEvent(TopHUDView::OPTIONS_BUTTON_HIT, bound(this, [this] { bus().tell(ToggleOptions{}); }));
}

void TopHUDMediator::showCoins() {
    view().setPlayerCoinBalance(_wallet->coins());
}

void TopHUDMediator::showDiamonds() {
    view().setPlayerDiamondBalance(_wallet->diamonds());
}

/// Who can't keep a hold asks by events, which share one.
void TopHUDMediator::hearScreens() {
    const auto on = [this](EventType type, Callback<void()> change) {
        _views->screenRoot().bindEvent(type, std::move(change));
    };
    const auto enable = bound(this, [this] { setEnabled(true); });
    on(TopHUDEvents::ENABLE, enable);
    bus().addEventListener(TopHUDEvents::ENABLE, enable);
    bus().on<LobbyEntered>(enable);
    on(TopHUDEvents::DISABLE, bound(this, [this] { setEnabled(false); }));
    on(TopHUDEvents::ENABLE_WITH_STATE_SAVE, bound(this, [this] { saveStateAndSetEnabled(true); }));
    on(TopHUDEvents::DISABLE_WITH_STATE_SAVE, bound(this, [this] { saveStateAndSetEnabled(false); }));
    on(TopHUDEvents::RESTORE_STATE, bound<&TopHUDMediator::restoreState>(this));
}

// However often it is switched off, there is one hold, so a single enabling ends it.
void TopHUDMediator::setEnabled(bool isEnabled) {
    if (isEnabled)
        _hold.reset();
    else
        _hold.emplace();
}

// Saves and restores nest. With the bar on, a disabling save pushes true; an enabling save on top
// of it pushes false. The first restore then turns the bar off again, the second turns it on.
void TopHUDMediator::saveStateAndSetEnabled(bool isEnabled) {
    _savedStates.push_back(!_hold);
    setEnabled(isEnabled);
}

void TopHUDMediator::restoreState() {
    // A restore without a save before it leaves the bar as it is.
    if (_savedStates.empty())
        return;
    setEnabled(_savedStates.back());
    _savedStates.pop_back();
}

void TopHUDMediator::answerRequest(const GetTopHUDView& request) {
    TopHUDViewAnswer answer{.name = request.name, .source = request.source};
    if (const Property* const member = view().objectClass().property(answer.name))
        answer.view = member->get(view()).object<View>();
    // A view that isn't initialized yet counts as not found. The answer is told all the same, with
    // no view in it.
    if (answer.view && !answer.view->isInitialized())
        answer.view = nullptr;
    bus().tell(std::move(answer));
}

// Asking for what is already so does nothing, which keeps a second bar from being added.
void ToggleGlobalHUDCommand::execute(const ToggleTopHUD& event) {
    const auto hud = _views->getUIViewByName(TopHUDView::NAME);
    if (event.isVisible && !hud)
        _views->addUIView(create<TopHUDView>());
    else if (!event.isVisible && hud)
        _views->removeUIView(*hud);
}

} // namespace brisnel
