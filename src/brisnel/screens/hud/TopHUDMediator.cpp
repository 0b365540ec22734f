#include "brisnel/screens/hud/TopHUDMediator.h"

#include "brisnel/common/events/FeatureEvents.h"
#include "brisnel/common/events/OptionsEvents.h"

namespace brisnel {

using platform::bound;
using platform::record;
using sorbel::EventOf;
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
    bus().addEventListener(FirstTimeOutcome::TYPE, bound<&TopHUDMediator::onFirstTimeEvent>(this));
    bus().addEventListener(GetTopHUDView::TYPE, bound<&TopHUDMediator::answerRequest>(this));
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
                     bound(this, [this] { bus().dispatchEvent(EventOf(ToggleOptions{})); }));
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

void TopHUDMediator::onFirstTimeEvent(const EventOf<FirstTimeOutcome>& event) {
    if (event->outcome == "enable_collectibles_hud") {
        view().showCollectibles(true);
        _hold.emplace("collectiblesButton");
        view().playCollectiblesAttract();
    } else if (event->outcome == "hide_collectibles_hud") {
        view().showCollectibles(false);
    }
}

void TopHUDMediator::answerRequest(const EventOf<GetTopHUDView>& request) {
    TopHUDViewAnswer answer{.name = request->name, .source = request->source};
    if (const platform::Property* const member = view().objectClass().property(answer.name))
        answer.view = member->get(view()).object<sorbel::View>();
    if (answer.view && !answer.view->isInitialized())
        answer.view = nullptr;
    bus().dispatchEvent(EventOf(std::move(answer)));
}

void ToggleGlobalHUDCommand::execute() {
    const auto hud = _views->getUIViewByName(TopHUDView::NAME);
    if (_isWanted && !hud)
        _views->addUIView(platform::create<TopHUDView>());
    else if (!_isWanted && hud)
        _views->removeUIView(*hud);
}

} // namespace brisnel
