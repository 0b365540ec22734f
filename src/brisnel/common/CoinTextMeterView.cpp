/*
 * Formats amounts with one of two formatters, by whether the amount is whole. A roll towards whole
 * coins sets a flag that hides fractions until the roll completes.
 */
#include "brisnel/common/CoinTextMeterView.h"

#include "proto/Award.h"

#include <cmath>

namespace brisnel {
namespace {

bool isWhole(double hundredths) {
    // Parts of a hundredth are ignored: 500.7 counts as whole, 550 doesn't.
    return std::fmod(std::trunc(hundredths), proto::coin) == 0;
}

} // namespace

void CoinTextMeterView::forceTrailingZeros(TrailingZeros trailingZeros) {
    _wholeCoins.setTrailingZeros(trailingZeros);
    _brokenCoins.setTrailingZeros(trailingZeros);
}

void CoinTextMeterView::setFractions(bool isOn) {
    _wholeCoins.setFractions(isOn);
    _brokenCoins.setFractions(isOn);
}

void CoinTextMeterView::onInitialize() {
    signalRollComplete.add(bound(this, [this] { _rollsToWholeCoins = false; }));
}

void CoinTextMeterView::setNextValue(double hundredths, double seconds) {
    cancelAnimation();
    _rollsToWholeCoins = isWhole(hundredths);
    Described::setNextValue(hundredths, seconds);
}

std::string CoinTextMeterView::format(double hundredths) const {
    // On the way to 500, an amount of 349 is cut to 300 and shown as 3.
    if (_rollsToWholeCoins)
        return _wholeCoins.format(std::trunc(hundredths / proto::coin) * proto::coin);
    return (isWhole(hundredths) ? _wholeCoins : _brokenCoins).format(std::trunc(hundredths));
}

} // namespace brisnel
