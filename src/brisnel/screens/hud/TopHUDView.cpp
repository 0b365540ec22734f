#include "brisnel/screens/hud/TopHUDView.h"

#include "sorbel/display/element/ITextDisplayElement.h"

namespace brisnel {

void TopHUDView::describe(platform::Description<TopHUDView>& hud) {
    hud.asset("element", {"globalHud", "global_HUD"})
        .asset<&TopHUDView::_playerCoinBalanceText>({.name = "txt_Currency_Primary"})
        .asset<&TopHUDView::_playerDiamondBalanceText>({.name = "txt_Currency_Secondary"})
        .asset<&TopHUDView::_addPrimaryCurrencyBtn>({.name = "btn_add"})
        .asset<&TopHUDView::_addSecondaryCurrencyBtn>({.name = "btn_addPremium"})
        .asset<&TopHUDView::_optionsBtn>({.name = "btn_close"})
        .asset<&TopHUDView::_collectionButtonContainer>({.name = "collectionsButton"})
        .asset<&TopHUDView::_collectiblesBtn>({.name = "collectiblesButton", .isOptional = true})
        .asset<&TopHUDView::_collectiblesAttract>({.name = "collectiblesAttract", .isOptional = true})
        .asset<&TopHUDView::_saleLabelCoins>({.name = "salelabel", .isOptional = true})
        .asset<&TopHUDView::_saleLabelDiamonds>({.name = "salelabelPremium", .isOptional = true});
}

void TopHUDView::onInitialize() {
    constexpr double unitsPerSecond = 30;
    for (sorbel::TextMeterView* meter :
         {static_cast<sorbel::TextMeterView*>(_playerCoinBalanceText.get()), _playerDiamondBalanceText.get()}) {
        meter->hide();
        meter->setRollingSpeed(unitsPerSecond);
    }
    _addPrimaryCurrencyBtn->setClickEvent(ADD_PRIMARY_CURRENCY);
    _addSecondaryCurrencyBtn->setClickEvent(ADD_SECONDARY_CURRENCY);
    _optionsBtn->setClickEvent(OPTIONS_BUTTON_HIT);
    if (_collectiblesBtn)
        _collectiblesBtn->setClickEvent(COLLECTIBLES_BUTTON_HIT);
    stopCollectiblesAttract();
    // Neither the timed bonus nor sales are there yet.
    _collectionButtonContainer->setVisible(false);
    for (const auto& label : {_saleLabelCoins, _saleLabelDiamonds})
        if (label)
            label->setVisible(false);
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

void TopHUDView::showCollectibles(bool isVisible) {
    if (_collectiblesBtn)
        _collectiblesBtn->element()->setVisible(isVisible);
}

void TopHUDView::setCollectiblesLuckyPackCount(std::uint32_t count) {
    _luckyPackCount = count;
    if (const auto button = _collectiblesBtn ? _collectiblesBtn->elementAsContainer() : nullptr)
        if (const auto text = button->getTextChildElementByName("txtLuckyPacks"))
            text->setText(std::to_string(count));
}

void TopHUDView::playCollectiblesAttract() {
    if (!_collectiblesAttract)
        return;
    _collectiblesAttract->setVisible(true);
    _collectiblesAttract->playDisplayState("idle", {}, -1);
}

void TopHUDView::stopCollectiblesAttract() {
    if (!_collectiblesAttract)
        return;
    _collectiblesAttract->stopCurrentDisplayState();
    _collectiblesAttract->setVisible(false);
}

} // namespace brisnel
