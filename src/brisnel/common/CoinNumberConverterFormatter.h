#pragma once

#include "platform/runtime/NumberFormatter.h"
#include "proto/Award.h"

namespace brisnel {

/// Writes an amount of coins, which the game keeps in hundredths, as the player's locale does: "1,234.5".
class CoinNumberConverterFormatter {
public:
    enum class TrailingZeros { off, on };

    explicit CoinNumberConverterFormatter(TrailingZeros trailingZeros = TrailingZeros::off);

    std::string format(double hundredths) const { return _formatter.format(hundredths / proto::coin); }

    /// Fills the decimals up to two.
    void setTrailingZeros(TrailingZeros trailingZeros);
    /// Without them, amounts are rounded to whole coins.
    void setFractions(bool isOn) { _formatter.setFractionDigits(isOn ? 2 : 0); }

private:
    NumberFormatter _formatter;
};

} // namespace brisnel
