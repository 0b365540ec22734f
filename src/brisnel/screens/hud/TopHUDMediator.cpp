#include "brisnel/screens/hud/TopHUDMediator.h"

#include "brisnel/common/events/FeatureEvents.h"
#include "brisnel/common/events/OptionsEvents.h"

namespace brisnel {

using platform::bound;
using platform::record;
using sorbel::IDataEvent;
using sorbel::TarnelDataEvent;

void TopHUDMediator::onRegister() {
    // Each by itself: a roll that still goes on would end at once.
    _wallet->coinsUpdated.add(bound<&TopHUDMediator::showCoins>(this));
    _wallet->diamondsUpdated.add(bound<&TopHUDMediator::showDiamonds>(this));
    if (_wallet->isInitialized()) {
        showCoins();
        showDiamonds();
    }
    const auto showPacks = bound<&TopHUDView::setCollectiblesLuckyPackCount>(&view());
    _stats->collectiblesProgress()->totalLuckyPacksUpdated.add(showPacks);
    view().setCollectiblesLuckyPackCount(_stats->collectiblesProgress()->totalUnopenedLuckyPacks());
    _stats->onEachLoad(bound<&TopHUDMediator::showCollectibles>(this));
    bus().addEventListener(TutorialPopupEvents::FTUE_GENERATED, bound<&TopHUDMediator::onFirstTimeEvent>(this));
    bus().addEventListener(TopHUDEvents::TOP_HUD_REQUEST_VIEW, bound<&TopHUDMediator::answerRequest>(this));
    hearScreens();
    hearButtons();
    // The first screen switches them on.
    view().setButtonState(TopHUDView::allOff);
}

void TopHUDMediator::showCoins() {
    view().setPlayerCoinBalance(_wallet->coins());
}

void TopHUDMediator::showDiamonds() {
    view().setPlayerDiamondBalance(_wallet->diamonds());
}

void TopHUDMediator::showCollectibles() {
    view().showCollectibles(_stats->firstTimeFlagModel()->hasSeenById("collectibles"));
}

void TopHUDMediator::hearScreens() {
    const auto on = [this](platform::EventType type, auto change) {
        _views->screenRoot().bindEvent(type, bound(this, [this, change] { change(view()); }));
    };
    const auto enable = [](TopHUDView& hud) { hud.setButtonState(TopHUDView::allOn); };
    on(TopHUDEvents::ENABLE, enable);
    bus().addEventListener(TopHUDEvents::ENABLE, bound(this, [this, enable] { enable(view()); }));
    on(TopHUDEvents::DISABLE, [](TopHUDView& hud) { hud.setButtonState(TopHUDView::allOff); });
    on(TopHUDEvents::ENABLE_WITH_STATE_SAVE,
       [](TopHUDView& hud) { hud.saveButtonStateAndSetEnabled(TopHUDView::allOn); });
    on(TopHUDEvents::DISABLE_WITH_STATE_SAVE,
       [](TopHUDView& hud) { hud.saveButtonStateAndSetEnabled(TopHUDView::allOff); });
    on(TopHUDEvents::RESTORE_STATE, [](TopHUDView& hud) { hud.restoreButtonState(); });
}

void TopHUDMediator::hearButtons() {
    view().bindEvent(TopHUDView::ADD_PRIMARY_CURRENCY, bound(this, [this] { openStore(StoreEvents::TAB_COINS); }));
    view().bindEvent(TopHUDView::ADD_SECONDARY_CURRENCY, bound(this, [this] { openStore(StoreEvents::TAB_DIAMONDS); }));
    view().bindEvent(TopHUDView::OPTIONS_BUTTON_HIT, bound(this, [this] {
                         bus().dispatchEvent(platform::Event(OptionsEvents::TOGGLE_OPTIONS_REQUEST));
                     }));
    view().bindEvent(TopHUDView::COLLECTIBLES_BUTTON_HIT, bound<&TopHUDMediator::openCollectibles>(this));
}

/// The store gives the buttons back when it closes.
void TopHUDMediator::openStore(int tab) {
    if (!isHeard(StoreEvents::SHOW_STORE))
        return;
    view().saveButtonStateAndSetEnabled(TopHUDView::allOff);
    bus().dispatchEvent(TarnelDataEvent(StoreEvents::SHOW_STORE, record({{"tab", tab}})));
}

/// The dialog gives the buttons back when it closes.
void TopHUDMediator::openCollectibles() {
    const platform::EventType dialog = view().collectiblesLuckyPackCount() == 0
                                           ? CollectiblesEvents::OPEN_COLLECTIBLES_DIALOG
                                           : CollectiblesEvents::OPEN_LUCKY_PACKS_DIALOG;
    if (!isHeard(dialog))
        return;
    view().setButtonState(TopHUDView::allOff);
    bus().dispatchEvent(TarnelDataEvent(CollectiblesEvents::BUTTON_HIT));
    view().stopCollectiblesAttract();
    bus().dispatchEvent(TarnelDataEvent(dialog));
}

/// Nobody would give the buttons back for a feature that isn't there.
bool TopHUDMediator::isHeard(platform::EventType type) const {
    return bus().hasEventListener(type);
}

void TopHUDMediator::onFirstTimeEvent(IDataEvent& event) {
    const std::string_view wanted = event.get("event").text();
    if (wanted == "enable_collectibles_hud") {
        view().showCollectibles(true);
        view().setButtonState({.collectibles = true});
        view().playCollectiblesAttract();
    } else if (wanted == "hide_collectibles_hud") {
        view().showCollectibles(false);
    }
}

void TopHUDMediator::answerRequest(IDataEvent& event) {
    const std::string name(event.get("view").text());
    const platform::Property* member = view().objectClass().property(name);
    const auto found = member ? member->get(view()).object<sorbel::View>() : nullptr;
    const bool isThere = found && found->isInitialized();
    bus().dispatchEvent(TarnelDataEvent(
        TopHUDEvents::TOP_HUD_RESPONSE_VIEW,
        isThere ? record({{"viewName", name}, {"view", found}, {"source", event.get("source")}}) : nullptr));
}

void ToggleGlobalHUDCommand::execute() {
    const auto hud = _views->getUIViewByName(TopHUDView::NAME);
    const bool isWanted = _event.get("isVisible").boolean();
    if (isWanted && !hud)
        _views->addUIView(platform::create<TopHUDView>());
    else if (!isWanted && hud)
        _views->removeUIView(*hud);
}

} // namespace brisnel
