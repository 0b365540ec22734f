#include "brisnel/screens/hud/TopHUDView.h"

namespace brisnel {

void TopHUDView::describe(platform::Description<TopHUDView>& hud) {
    hud.asset("element", {"globalHud", "global_HUD"})
        .asset<&TopHUDView::_playerCoinBalanceText>({.name = "txt_Currency_Primary"})
        .asset<&TopHUDView::_playerDiamondBalanceText>({.name = "txt_Currency_Secondary"})
        .asset<&TopHUDView::_optionsBtn>({.name = "btn_close"});
}

void TopHUDView::onInitialize() {
    constexpr double unitsPerSecond = 30;
    for (sorbel::TextMeterView* meter :
         {static_cast<sorbel::TextMeterView*>(_playerCoinBalanceText.get()), _playerDiamondBalanceText.get()}) {
        meter->hide();
        meter->setRollingSpeed(unitsPerSecond);
    }
    _optionsBtn->setClickEvent(OPTIONS_BUTTON_HIT);
    _holds->changed.add(platform::bound<&TopHUDView::enableFreeButtons>(this));
    enableFreeButtons();
}

void TopHUDView::setPlayerCoinBalance(double hundredths) {
    _playerCoinBalanceText->setNextValue(hundredths);
    _playerCoinBalanceText->show();
}

void TopHUDView::setPlayerDiamondBalance(double diamonds) {
    _playerDiamondBalanceText->setNextValue(diamonds);
    _playerDiamondBalanceText->show();
}

void TopHUDView::enableFreeButtons() {
    for (const auto& button : getChildViewsByClass<sorbel::UIButton>())
        button->setEnabled(_holds->isFree(button->name()));
}

} // namespace brisnel
