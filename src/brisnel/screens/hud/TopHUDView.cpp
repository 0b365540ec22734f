/*
 * Runs the bar over the screens: its meters, the coins that fly to it, its buttons and the outage
 * sign. The mediator passes balances and winnings to the view, which keeps a purse for each
 * currency and holds a new balance back while coins are on their way. The switch lives apart from
 * the bar and turns screen events into one hold; the view follows the shared holds and enables the
 * buttons that are free.
 */
#include "brisnel/screens/hud/TopHUDView.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/events/LobbyEvents.h"
#include "brisnel/common/events/OptionsEvents.h"
#include "platform/tween/Tween.h"
#include "sorbel/display/view/ScreenUtils.h"

namespace brisnel {
namespace {

// Tweens need an Object, which the element interface alone doesn't offer. An element that is no
// Object gives null.
std::shared_ptr<Object> targetOf(const std::shared_ptr<IDisplayElement>& element) {
    return std::dynamic_pointer_cast<Object>(element);
}

} // namespace

void TopHUDView::describe(Description<TopHUDView>& hud) {
    hud.asset("element", {"globalHud", "global_HUD"})
        .extras<&TopHUDView::_coinIcon, &TopHUDView::_gemIcon, &TopHUDView::_outage>()
        .asset<&TopHUDView::_playerCoinBalanceText>({.name = "txt_Currency_Primary"})
        .asset<&TopHUDView::_playerDiamondBalanceText>({.name = "txt_Currency_Secondary"})
        .asset<&TopHUDView::_optionsBtn>({.name = "btn_close"});
}

void TopHUDView::onInitialize() {
    constexpr double unitsPerSecond = 30;
    _coins = {.icon = _coinIcon, .meter = _playerCoinBalanceText};
    _diamonds = {.icon = _gemIcon, .meter = _playerDiamondBalanceText};
    // Both meters stay hidden until roll() has a first balance, so no made-up amount is seen.
    for (const Purse* purse : {&_coins, &_diamonds}) {
        purse->meter->hide();
        purse->meter->setRollingSpeed(unitsPerSecond);
    }
    _optionsBtn->setClickEvent(OPTIONS_BUTTON_HIT);
    _holds->changed.add(bound<&TopHUDView::enableFreeButtons>(this));
    // The signal tells only of later changes, and holds can be older than the bar.
    enableFreeButtons();
    showOutage(false);
}

void TopHUDView::setPlayerCoinBalance(double hundredths) {
    setBalance(_coins, hundredths);
}

void TopHUDView::setPlayerDiamondBalance(double diamonds) {
    setBalance(_diamonds, diamonds);
}

// While coins fly, the balance is only noted. Several that come in that time end in one roll to
// the last of them.
void TopHUDView::setBalance(Purse& purse, double balance) {
    purse.balance = balance;
    if (!purse.isAwaited)
        roll(purse);
}

void TopHUDView::roll(Purse& purse) {
    purse.isAwaited = false;
    purse.meter->setNextValue(purse.balance);
    purse.meter->show();
}

// Sends eight icons, each 0.05 seconds after the one before. They start at 0, 0.05 and so on up to
// 0.35 seconds and take 0.45 each, so the first lands at 0.45 and the last at 0.8.
void TopHUDView::fly(const WinningsCollected& winnings) {
    constexpr int numCoins = 8;
    constexpr double seconds = 0.45, secondsApart = 0.05, arc = 30;
    // The icons become children of the bar's element, so places anywhere on the screen are turned
    // into its coordinates by way of the global ones.
    const auto placeOf = [this](const IDisplayElement& icon) {
        return ScreenUtils::globalToLocalCoords(ScreenUtils::localToGlobalCoords({}, icon), *element());
    };
    const bool areCoins = winnings.currency == CommonIdentifiers::AWARD_COINS;
    // Whatever isn't coins is taken for diamonds.
    Purse& purse = areCoins ? _coins : _diamonds;
    // Winnings that name no place start at the origin of the bar's element.
    const Point start = winnings.from ? placeOf(*winnings.from) : Point{}, end = placeOf(*purse.icon);
    // Set before any icon flies, so that a balance arriving from now on waits for the first
    // landing.
    purse.isAwaited = true;
    for (int index = 0; index < numCoins; ++index) {
        const auto coin = _builder->build(AssetReference("ui", areCoins ? "coin" : "gem"));
        coin->setX(start.x);
        coin->setY(start.y);
        elementAsContainer()->addChild(*coin);
        // The height goes by way of a point 30 units off the start, which bends the path. The
        // callback holds the coin until it has landed, and its reference to the purse is to a
        // member of this view.
        Tween::to(targetOf(coin), seconds, {{"x", end.x}, {"y", {start.y + arc, end.y}}},
                  {.ease = ease::sineInOut,
                   .delay = index * secondsApart,
                   .onComplete = bound(this, [this, &purse, coin] { onLanded(purse, *coin); })});
    }
}

// Each landing makes the wallet's icon swell and shrink back. The first one also starts the meter,
// and the later ones find isAwaited cleared.
void TopHUDView::onLanded(Purse& purse, const IDisplayElement& coin) {
    constexpr double swollen = 1.2, seconds = 0.15;
    elementAsContainer()->removeChild(coin);
    purse.icon->setScale(swollen);
    Tween::to(targetOf(purse.icon), seconds, {{"scaleX", 1}, {"scaleY", 1}});
    if (purse.isAwaited)
        roll(purse);
}

// Goes by the names of the buttons, so those that features add are covered without being known
// here.
void TopHUDView::enableFreeButtons() {
    for (const auto& button : getChildViewsByClass<UIButton>())
        button->setEnabled(_holds->isFree(button->name()));
}

// ---- The mediator

void TopHUDMediator::onRegister() {
    // Each by itself: a roll that still goes on would end at once.
    _wallet->coinsUpdated.add(bound<&TopHUDMediator::showCoins>(this));
    _wallet->diamondsUpdated.add(bound<&TopHUDMediator::showDiamonds>(this));
    // A wallet that was filled before the bar came may have no signal left to send, so its amounts
    // are shown at once.
    if (_wallet->isInitialized()) {
        showCoins();
        showDiamonds();
    }
    _server->changed.add(bound<&TopHUDView::showOutage>(&view()));
    bus().on(bound<&TopHUDMediator::answerRequest>(this));
    bus().on(bound<&TopHUDView::fly>(&view()));
    view().bindEvent(TopHUDView::OPTIONS_BUTTON_HIT, bound(this, [this] { bus().tell(ToggleOptions{}); }));
}

void TopHUDMediator::showCoins() {
    view().setPlayerCoinBalance(_wallet->coins());
}

void TopHUDMediator::showDiamonds() {
    view().setPlayerDiamondBalance(_wallet->diamonds());
}

// Looks the view up by the name of a described member. An unknown name, or a view that isn't
// initialized, is answered too, with no view.
void TopHUDMediator::answerRequest(const GetTopHUDView& request) {
    TopHUDViewAnswer answer{.name = request.name, .source = request.source};
    if (const Property* const member = view().objectClass().property(answer.name))
        answer.view = member->get(view()).object<View>();
    if (answer.view && !answer.view->isInitialized())
        answer.view = nullptr;
    bus().tell(std::move(answer));
}

// ---- The switch

/// Who can't keep a hold asks by events, which share one.
void TopHUDSwitch::onCreated() {
    const Shared<Bus> bus;
    const Shared<MainViewManager> views;
    const auto on = [&](EventType type, Callback<void()> change) {
        views->screenRoot().bindEvent(type, std::move(change));
    };
    const auto enable = bound(this, [this] { setEnabled(true); });
    on(TopHUDEvents::ENABLE, enable);
    bus->addEventListener(TopHUDEvents::ENABLE, enable);
    bus->on<LobbyEntered>(enable);
    // Taking the bar away also switches it off. Showing it doesn't switch it on: that is left to a
    // lobby or an enabling event.
    bus->on(bound(this, [this](const ToggleTopHUD& event) {
        if (!event.isVisible)
            setEnabled(false);
    }));
    on(TopHUDEvents::DISABLE, bound(this, [this] { setEnabled(false); }));
    on(TopHUDEvents::ENABLE_WITH_STATE_SAVE, bound(this, [this] { saveStateAndSetEnabled(true); }));
    on(TopHUDEvents::DISABLE_WITH_STATE_SAVE, bound(this, [this] { saveStateAndSetEnabled(false); }));
    on(TopHUDEvents::RESTORE_STATE, bound<&TopHUDSwitch::restoreState>(this));
}

void TopHUDSwitch::setEnabled(bool isEnabled) {
    if (isEnabled)
        _hold.reset();
    else
        _hold.emplace();
}

// Pushes whether the bar was on before changing it, so that nested saves are undone in reverse
// order.
void TopHUDSwitch::saveStateAndSetEnabled(bool isEnabled) {
    _savedStates.push_back(!_hold);
    setEnabled(isEnabled);
}

void TopHUDSwitch::restoreState() {
    if (_savedStates.empty())
        return;
    setEnabled(_savedStates.back());
    _savedStates.pop_back();
}

// Looks for the bar by name first, so repeated requests neither add a second one nor remove one
// that is gone.
void ToggleGlobalHUDCommand::execute(const ToggleTopHUD& event) {
    const auto hud = _views->getUIViewByName(TopHUDView::NAME);
    if (event.isVisible && !hud)
        _views->addUIView(create<TopHUDView>());
    else if (!event.isVisible && hud)
        _views->removeUIView(*hud);
}

} // namespace brisnel
