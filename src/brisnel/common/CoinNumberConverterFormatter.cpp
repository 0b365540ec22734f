/*
 * Binds the formatter to the locale detected at construction; trailing zeros start as the
 * constructor is told and can be switched later.
 */
#include "brisnel/common/CoinNumberConverterFormatter.h"

#include "sorbel/core/Locale.h"

namespace brisnel {

CoinNumberConverterFormatter::CoinNumberConverterFormatter(TrailingZeros trailingZeros)
    : _formatter(detectLocale().getString()) {
    setTrailingZeros(trailingZeros);
}

void CoinNumberConverterFormatter::setTrailingZeros(TrailingZeros trailingZeros) {
    _formatter.setTrailingZeros(trailingZeros == TrailingZeros::on);
}

} // namespace brisnel
