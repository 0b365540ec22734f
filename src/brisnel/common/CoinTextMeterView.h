#pragma once

#include "brisnel/common/CoinNumberConverterFormatter.h"
#include "sorbel/display/widget/TextMeterView.h"

namespace brisnel {

/// Shows and rolls an amount of coins, given in hundredths: whole ones without decimals, others with two.
class CoinTextMeterView : public platform::Described<CoinTextMeterView, sorbel::TextMeterView> {
public:
    using TrailingZeros = CoinNumberConverterFormatter::TrailingZeros;
    using Described::Described;

    /// From now on all amounts get two decimals, or only those that they need.
    void forceTrailingZeros(TrailingZeros trailingZeros);
    /// Without them, amounts are rounded to whole coins.
    void setFractions(bool isOn);
    /// Rolls to an amount. When that has no parts of coins, none are shown on the way.
    void rollTo(double hundredths);

protected:
    std::string format(double hundredths) const override;

private:
    CoinNumberConverterFormatter _wholeCoins{TrailingZeros::off};
    CoinNumberConverterFormatter _brokenCoins{TrailingZeros::on};
};

} // namespace brisnel
