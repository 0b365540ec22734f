/*
 * Gives a meter amounts in hundredths of a coin and compares its text, both when a value is set at
 * once and while it rolls to a new one.
 */
#include "brisnel/common/CoinTextMeterView.h"

#include "sorbel/GameFixture.h"
#include "sorbel/display/element/VitrelDisplayElementFactory.h"

using namespace brisnel;

class CoinTextMeterViewTest : public GameFixture {
protected:
    CoinTextMeterViewTest() { root().addChildView(meter); }

    std::string shown(double hundredths) {
        meter->setCurrentValue(hundredths);
        return meter->text();
    }

    const std::shared_ptr<CoinTextMeterView> meter =
        platform::create<CoinTextMeterView>(sorbel::VitrelDisplayElementFactory().createTextDisplayElement());
};

TEST_F(CoinTextMeterViewTest, ShowsDecimalsOfBrokenCoinsOnly) {
    EXPECT_EQ(shown(100'000), "1,000");
    // The 0.9 of a hundredth is dropped, not rounded up to 10.51.
    EXPECT_EQ(shown(1050.9), "10.50");
    EXPECT_EQ(shown(2'200'000'000), "22,000,000");
    meter->forceTrailingZeros(CoinTextMeterView::TrailingZeros::on);
    EXPECT_EQ(shown(100'000), "1,000.00");
    meter->forceTrailingZeros(CoinTextMeterView::TrailingZeros::off);
    EXPECT_EQ(shown(1050), "10.5");
    meter->setFractions(false);
    // Without fractions the amount is rounded: 10.5 becomes 11.
    EXPECT_EQ(shown(1050), "11");
}

TEST_F(CoinTextMeterViewTest, RollsToWholeCoinsWithoutBreakingThem) {
    meter->setNextValue(1'234'500);
    // Nine steps of 100 look at the way up, where even passing values must show as whole coins;
    // the 200 after them give it time to arrive.
    for (int step = 0; step < 9; ++step) {
        advance(100);
        EXPECT_EQ(meter->text().find('.'), std::string::npos) << meter->text();
    }
    advance(200);
    EXPECT_EQ(meter->text(), "12,345");
    EXPECT_EQ(shown(1050), "10.50");
}
