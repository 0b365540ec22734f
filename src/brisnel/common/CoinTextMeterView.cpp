#include "brisnel/common/CoinTextMeterView.h"

#include <cmath>

namespace brisnel {

void CoinTextMeterView::forceTrailingZeros(TrailingZeros trailingZeros) {
    _wholeCoins.setTrailingZeros(trailingZeros);
    _brokenCoins.setTrailingZeros(trailingZeros);
}

void CoinTextMeterView::setFractions(bool isOn) {
    _wholeCoins.setFractions(isOn);
    _brokenCoins.setFractions(isOn);
}

std::string CoinTextMeterView::format(double hundredths) const {
    const bool isWhole = std::fmod(std::trunc(hundredths), 100) == 0;
    return (isWhole ? _wholeCoins : _brokenCoins).format(std::trunc(hundredths));
}

} // namespace brisnel
