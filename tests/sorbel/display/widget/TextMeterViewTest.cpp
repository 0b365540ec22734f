/*
 * Checks the text that a number meter shows and when a roll to a new value counts as complete.
 * setNextValue() starts a roll, advance() moves it on, and the second test counts
 * signalRollComplete throughout.
 */
#include "sorbel/display/widget/TextMeterView.h"

#include "sorbel/GameFixture.h"
#include "sorbel/display/element/VitrelDisplayElementFactory.h"

using namespace sorbel;

class TextMeterViewTest : public GameFixture {
protected:
    TextMeterViewTest() { root().addChildView(meter); }

    std::shared_ptr<TextMeterView> meter =
        platform::create<TextMeterView>(VitrelDisplayElementFactory().createTextDisplayElement());
};

TEST_F(TextMeterViewTest, ShowsWholeNumbersOfAnySize) {
    // Fractions are cut towards zero, so -0.5 shows no minus sign, and five billion does not fit
    // into 32 bits.
    for (const auto& [value, text] :
         {std::pair(99.9, "99"), std::pair(-0.5, "0"), std::pair(5'000'000'000.0, "5,000,000,000")}) {
        meter->setCurrentValue(value);
        EXPECT_EQ(meter->text(), text);
    }
}

TEST_F(TextMeterViewTest, RollsToItsNextValue) {
    int rolls = 0;
    meter->signalRollComplete.add([&] { ++rolls; });
    meter->setPrefix("+");
    EXPECT_EQ(meter->text(), "+0");
    meter->setNextValue(2000);
    advance(500);
    EXPECT_GT(meter->currentValue(), 1000);
    EXPECT_LT(meter->currentValue(), 2000);
    // A new target ends the running roll at once: the meter jumps to 2,000 and signals before it
    // rolls on.
    meter->setNextValue(3000);
    EXPECT_EQ(rolls, 1);
    EXPECT_EQ(meter->text(), "+2,000");
    advance(1100);
    EXPECT_EQ(rolls, 2);
    EXPECT_EQ(meter->text(), "+3,000");

    meter->setRollingSpeed(30);
    meter->setNextValue(3015);
    // 15 units at a speed of 30 take half a second, so 600 is enough.
    advance(600);
    EXPECT_EQ(rolls, 3);
    // Rolling to the value already reached completes at once.
    meter->setNextValue(3015);
    EXPECT_EQ(rolls, 4);
    meter->setNextValue(0);
    // Disposal stops the roll without a signal.
    meter->dispose();
    advance(2000);
    EXPECT_EQ(rolls, 4);
}
