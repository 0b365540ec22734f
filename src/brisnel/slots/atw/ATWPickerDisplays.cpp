/*
 * Drives the small displays around the picker: picks left, winnings, strikes, the multiplier and
 * the offer buttons. Each update picks a display state from the new value and passes the number to
 * a meter or text. Longer shows are chains in which the end of one state starts the next step, so
 * what later steps need is kept in members beforehand.
 */
#include "brisnel/slots/atw/ATWPickerDisplays.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "platform/core/Value.h"
#include "platform/runtime/Timer.h"
#include "sorbel/core/TextLocalizer.h"

#include <cmath>
#include <utility>

namespace brisnel {
namespace {

void showAsItIs(ITextDisplayElement& element, const std::string& text) {
    // Localization goes off first, so that a composed text like "2/3" is shown literally.
    element.setTextLocalizationEnabled(false);
    element.setText(text);
}

} // namespace

void ATWPicksRemainingView::updateAmount(int amount) {
    // Compares with the previous amount while storing the new one. A rise is tested first: going
    // from 0 to 1 plays "increment", going from 2 to 1 plays "anticipation".
    if (amount > std::exchange(_left, amount))
        elementAsContainer()->playDisplayState("increment");
    else if (amount == 1)
        elementAsContainer()->playDisplayState("anticipation", nullptr, endless);
    else
        elementAsContainer()->playDisplayState("decrement");
    _amount->setNextValue(amount);
}

void ATWWinningsAmountView::onInitialize() {
    _coins->forceTrailingZeros(CoinTextMeterView::TrailingZeros::off);
    _coins->setCurrentValue(0);
    _diamonds->setCurrentValue(0);
    elementAsContainer()->playDisplayState("idle");
}

// Both add to what is still rolling in.

void ATWWinningsAmountView::updateCoins(double delta) {
    elementAsContainer()->playDisplayState("increment_coins");
    // Built on the target and not on the number shown: with 300 on display on the way to 500, a
    // delta of 200 leads to 700.
    _coins->setNextValue(_coins->targetValue() + delta);
}

void ATWWinningsAmountView::updateDiamonds(double delta) {
    elementAsContainer()->playDisplayState("increment_diamonds");
    _diamonds->setNextValue(_diamonds->targetValue() + delta);
}

void ATWStrikesView::updateStrikes(std::uint32_t strikes, std::uint32_t allowed) {
    // Motion is for a changed count only, while the text is always renewed, as the allowance may
    // differ. With 3 allowed, the second strike plays "anticipation" and the text reads "2/3".
    if (std::exchange(_strikes, strikes) != strikes) {
        if (strikes + 1 == allowed)
            elementAsContainer()->playDisplayState("anticipation", nullptr, endless);
        else
            elementAsContainer()->playDisplayState("rollup");
    }
    showAsItIs(*_counter, std::to_string(strikes) + "/" + std::to_string(allowed));
}

std::string ATWMultiplierView::productText(double betMultiplier, const std::vector<PickerAward>& awards) {
    // The text shows the bet multiplier divided by 100, the total keeps it whole. With 250 and a
    // multiplier award of 3, the factors are 2.5 and 3, and _amount becomes 750.
    std::string text = TextLocalizer::current()->getTextForNumber(std::trunc(betMultiplier) / 100);
    for (const PickerAward& award : awards)
        if (award.name == CommonIdentifiers::AWARD_MULTIPLIER)
            text += " x " + Value(award.count).toText();
    return text;
}

void ATWMultiplierView::updateMultipliers(double betMultiplier, const std::vector<PickerAward>& awards) {
    _text = productText(betMultiplier, awards);
    _amount = std::trunc(betMultiplier);
    for (const PickerAward& award : awards)
        if (award.name == CommonIdentifiers::AWARD_MULTIPLIER)
            _amount *= award.count;
    // Text and amount are ready before this starts, as showProduct and showTotal read them when
    // their turn comes.
    elementAsContainer()->playDisplayState("rollup_multiply", bound<&ATWMultiplierView::showProduct>(this));
}

void ATWMultiplierView::onInitialize() {
    // Each pick makes it longer.
    _product->setSingleLine(true);
    _product->setAutoScale(true);
}

void ATWMultiplierView::showProduct() {
    showAsItIs(*_product, _text);
    elementAsContainer()->playDisplayState("rollup_multiply2", bound<&ATWMultiplierView::showTotal>(this));
}

void ATWMultiplierView::showTotal() {
    _total->setNextValue(_amount);
    elementAsContainer()->playDisplayState("rollup_coins");
}

void ATWOfferModeControlsView::onInitialize() {
    setAmount(0);
    _btnRetry->setClickEvent(REJECT_WINNINGS_CLICKED);
    _btnTakeWin->setClickEvent(ACCEPT_WINNINGS_CLICKED);
    // Starts out unavailable; enable has to be called when there is an offer.
    disable();
}

void ATWOfferModeControlsView::enable() {
    _btnRetry->setEnabled(true);
    _btnTakeWin->setEnabled(true);
    attractLater();
}

void ATWOfferModeControlsView::disable() {
    _btnRetry->setEnabled(false);
    _btnTakeWin->setEnabled(false);
    elementAsContainer()->playDisplayState("idle");
}

void ATWOfferModeControlsView::attractLater() {
    constexpr double pauseMs = 250;
    after(pauseMs, bound<&ATWOfferModeControlsView::attract>(this));
}

void ATWOfferModeControlsView::attract() {
    // Ends the loop of pause and "attract" once disable has been called. One button is enough to
    // ask, since enable and disable switch both.
    if (_btnTakeWin->isEnabled())
        elementAsContainer()->playDisplayState("attract", bound<&ATWOfferModeControlsView::attractLater>(this));
}

void ATWPickerInstructionsView::onInitialize() {
    // A key made from the mode, with localization left as it is, unlike the texts that go through
    // showAsItIs.
    _text->setText("picker_instructions_" + _mode);
    elementAsContainer()->playDisplayState("intro");
}

} // namespace brisnel
