#pragma once

#include "brisnel/common/CoinNumberConverterFormatter.h"
#include "sorbel/display/widget/TextMeterView.h"

namespace brisnel {

/// Shows and rolls an amount of coins, given in hundredths: whole ones without decimals, others with two.
class CoinTextMeterView : public Described<CoinTextMeterView, TextMeterView> {
public:
    using TrailingZeros = CoinNumberConverterFormatter::TrailingZeros;
    using Described::Described;

    /// From now on all amounts get two decimals, or only those that they need.
    void forceTrailingZeros(TrailingZeros trailingZeros);
    /// Without them, amounts are rounded to whole coins.
    void setFractions(bool isOn);
    /// On the way to whole coins, no parts of them are shown.
    void setNextValue(double hundredths, double seconds = 1) override;

protected:
    void onInitialize() override;
    std::string format(double hundredths) const override;

private:
    bool _rollsToWholeCoins = false;
    CoinNumberConverterFormatter _wholeCoins{TrailingZeros::off};
    CoinNumberConverterFormatter _brokenCoins{TrailingZeros::on};
};

} // namespace brisnel
