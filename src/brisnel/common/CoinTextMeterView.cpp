#include "brisnel/common/CoinTextMeterView.h"

#include <cmath>

namespace brisnel {
namespace {

bool isWhole(double hundredths) {
    return std::fmod(std::trunc(hundredths), 100) == 0;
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

void CoinTextMeterView::rollTo(double hundredths) {
    setFractions(!isWhole(hundredths));
    setNextValue(hundredths);
}

std::string CoinTextMeterView::format(double hundredths) const {
    return (isWhole(hundredths) ? _wholeCoins : _brokenCoins).format(std::trunc(hundredths));
}

} // namespace brisnel
