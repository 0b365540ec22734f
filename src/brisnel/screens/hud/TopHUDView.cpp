#include "brisnel/screens/hud/TopHUDView.h"

#include "brisnel/common/events/LobbyEvents.h"
#include "brisnel/common/events/OptionsEvents.h"
#include "platform/tween/Tween.h"
#include "sorbel/display/view/ScreenUtils.h"

namespace brisnel {
namespace {

std::shared_ptr<Object> targetOf(const std::shared_ptr<IDisplayElement>& element) {
    return std::dynamic_pointer_cast<Object>(element);
}

} // namespace

void TopHUDView::describe(Description<TopHUDView>& hud) {
    hud.asset("element", {"globalHud", "global_HUD"})
        .assets<&TopHUDView::_coinIcon, &TopHUDView::_outage>()
        .asset<&TopHUDView::_playerCoinBalanceText>({.name = "txt_Currency_Primary"})
        .asset<&TopHUDView::_playerDiamondBalanceText>({.name = "txt_Currency_Secondary"})
        .asset<&TopHUDView::_optionsBtn>({.name = "btn_close"});
}

void TopHUDView::onInitialize() {
    constexpr double unitsPerSecond = 30;
    for (TextMeterView* meter :
         {static_cast<TextMeterView*>(_playerCoinBalanceText.get()), _playerDiamondBalanceText.get()}) {
        meter->hide();
        meter->setRollingSpeed(unitsPerSecond);
    }
    _optionsBtn->setClickEvent(OPTIONS_BUTTON_HIT);
    _holds->changed.add(bound<&TopHUDView::enableFreeButtons>(this));
    enableFreeButtons();
    showOutage(false);
}

void TopHUDView::setPlayerCoinBalance(double hundredths) {
    _coins = hundredths;
    if (!_areCoinsAwaited)
        rollCoins();
}

void TopHUDView::rollCoins() {
    _areCoinsAwaited = false;
    _playerCoinBalanceText->setNextValue(_coins);
    _playerCoinBalanceText->show();
}

void TopHUDView::flyCoins(const IDisplayElement& from) {
    constexpr int numCoins = 8;
    constexpr double seconds = 0.45, secondsApart = 0.05, arc = 30;
    const auto placeOf = [this](const IDisplayElement& icon) {
        return ScreenUtils::globalToLocalCoords(ScreenUtils::localToGlobalCoords({}, icon), *element());
    };
    const Point start = placeOf(from), end = placeOf(*_coinIcon);
    _areCoinsAwaited = true;
    for (int index = 0; index < numCoins; ++index) {
        const auto coin = _builder->build(AssetReference("ui", "coin"));
        coin->setX(start.x);
        coin->setY(start.y);
        elementAsContainer()->addChild(*coin);
        Tween::to(targetOf(coin), seconds, {{"x", end.x}, {"y", {start.y + arc, end.y}}},
                  {.ease = ease::sineInOut, .delay = index * secondsApart, .onComplete = bound(this, [this, coin] {
                                                                               onCoinLanded(*coin);
                                                                           })});
    }
}

void TopHUDView::onCoinLanded(const IDisplayElement& coin) {
    constexpr double swollen = 1.2, seconds = 0.15;
    elementAsContainer()->removeChild(coin);
    _coinIcon->setScale(swollen);
    Tween::to(targetOf(_coinIcon), seconds, {{"scaleX", 1}, {"scaleY", 1}});
    if (_areCoinsAwaited)
        rollCoins();
}

void TopHUDView::setPlayerDiamondBalance(double diamonds) {
    _playerDiamondBalanceText->setNextValue(diamonds);
    _playerDiamondBalanceText->show();
}

void TopHUDView::enableFreeButtons() {
    for (const auto& button : getChildViewsByClass<UIButton>())
        button->setEnabled(_holds->isFree(button->name()));
}

// ---- The mediator

void TopHUDMediator::onRegister() {
    // Each by itself: a roll that still goes on would end at once.
    _wallet->coinsUpdated.add(bound<&TopHUDMediator::showCoins>(this));
    _wallet->diamondsUpdated.add(bound<&TopHUDMediator::showDiamonds>(this));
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

void TopHUDMediator::answerRequest(const GetTopHUDView& request) {
    TopHUDViewAnswer answer{.name = request.name, .source = request.source};
    if (const Property* const member = view().objectClass().property(answer.name))
        answer.view = member->get(view()).object<View>();
    if (answer.view && !answer.view->isInitialized())
        answer.view = nullptr;
    bus().tell(std::move(answer));
}

void ToggleGlobalHUDCommand::execute(const ToggleTopHUD& event) {
    const auto hud = _views->getUIViewByName(TopHUDView::NAME);
    if (event.isVisible && !hud)
        _views->addUIView(create<TopHUDView>());
    else if (!event.isVisible && hud)
        _views->removeUIView(*hud);
}

} // namespace brisnel
