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

/// Who can't keep a hold asks by events, which share one.
void TopHUDMediator::hearScreens() {
    const auto on = [this](platform::EventType type, platform::Callback<void()> change) {
        _views->screenRoot().bindEvent(type, std::move(change));
    };
    const auto enable = bound(this, [this] { setEnabled(true); });
    on(TopHUDEvents::ENABLE, enable);
    bus().addEventListener(TopHUDEvents::ENABLE, enable);
    on(TopHUDEvents::DISABLE, bound(this, [this] { setEnabled(false); }));
    on(TopHUDEvents::ENABLE_WITH_STATE_SAVE, bound(this, [this] { saveStateAndSetEnabled(true); }));
    on(TopHUDEvents::DISABLE_WITH_STATE_SAVE, bound(this, [this] { saveStateAndSetEnabled(false); }));
    on(TopHUDEvents::RESTORE_STATE, bound<&TopHUDMediator::restoreState>(this));
}

void TopHUDMediator::setEnabled(bool isEnabled) {
    if (isEnabled)
        _hold.reset();
    else
        _hold.emplace();
}

void TopHUDMediator::saveStateAndSetEnabled(bool isEnabled) {
    _savedStates.push_back(!_hold);
    setEnabled(isEnabled);
}

void TopHUDMediator::restoreState() {
    if (_savedStates.empty())
        return;
    setEnabled(_savedStates.back());
    _savedStates.pop_back();
}

void TopHUDMediator::hearButtons() {
    view().bindEvent(TopHUDView::ADD_PRIMARY_CURRENCY, bound(this, [this] { openStore(StoreEvents::TAB_COINS); }));
    view().bindEvent(TopHUDView::ADD_SECONDARY_CURRENCY, bound(this, [this] { openStore(StoreEvents::TAB_DIAMONDS); }));
    view().bindEvent(TopHUDView::OPTIONS_BUTTON_HIT,
                     bound(this, [this] { bus().dispatchEvent(sorbel::EventOf(ToggleOptions{})); }));
    view().bindEvent(TopHUDView::COLLECTIBLES_BUTTON_HIT, bound<&TopHUDMediator::openCollectibles>(this));
}

void TopHUDMediator::openStore(int tab) {
    bus().dispatchEvent(TarnelDataEvent(StoreEvents::SHOW_STORE, record({{"tab", tab}})));
}

void TopHUDMediator::openCollectibles() {
    const platform::EventType dialog = view().collectiblesLuckyPackCount() == 0
                                           ? CollectiblesEvents::OPEN_COLLECTIBLES_DIALOG
                                           : CollectiblesEvents::OPEN_LUCKY_PACKS_DIALOG;
    // Nobody would end what the press begins.
    if (!bus().hasEventListener(dialog))
        return;
    setEnabled(true);
    bus().dispatchEvent(TarnelDataEvent(CollectiblesEvents::BUTTON_HIT));
    view().stopCollectiblesAttract();
    bus().dispatchEvent(TarnelDataEvent(dialog));
}

void TopHUDMediator::onFirstTimeEvent(IDataEvent& event) {
    const std::string_view wanted = event.get("event").text();
    if (wanted == "enable_collectibles_hud") {
        view().showCollectibles(true);
        _hold.emplace("collectiblesButton");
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
