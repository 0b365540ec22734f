#include "brisnel/common/CoinTextMeterView.h"

#include "sorbel/GameFixture.h"
#include "sorbel/display/element/VitrelDisplayElementFactory.h"

using namespace brisnel;

class CoinTextMeterViewTest : public GameFixture {};

TEST_F(CoinTextMeterViewTest, ShowsDecimalsOfBrokenCoinsOnly) {
    const auto meter =
        platform::create<CoinTextMeterView>(sorbel::VitrelDisplayElementFactory().createTextDisplayElement());
    root().addChildView(meter);
    const auto shown = [&](double hundredths) {
        meter->setCurrentValue(hundredths);
        return meter->text();
    };
    EXPECT_EQ(shown(100'000), "1,000");
    EXPECT_EQ(shown(1050.9), "10.50");
    EXPECT_EQ(shown(2'200'000'000), "22,000,000");
    meter->forceTrailingZeros(CoinTextMeterView::TrailingZeros::on);
    EXPECT_EQ(shown(100'000), "1,000.00");
    meter->forceTrailingZeros(CoinTextMeterView::TrailingZeros::off);
    EXPECT_EQ(shown(1050), "10.5");
    meter->setFractions(false);
    EXPECT_EQ(shown(1050), "11");
}
