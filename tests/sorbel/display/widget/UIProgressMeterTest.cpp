/*
 * Checks a progress bar that shows its value by scaling one part and clipping another. The fixture
 * names both parts before it creates the meter, since the names are what tells the meter which is
 * which. The tests then set values outright or animate towards them with advance().
 */
#include "sorbel/display/widget/UIProgressMeter.h"

#include "sorbel/GameFixture.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/element/IDisplayElementFactory.h"

using namespace sorbel;
using platform::create;

class UIProgressMeterTest : public GameFixture {
protected:
    UIProgressMeterTest() {
        auto& factory = DisplayGlobalContext::elementFactory();
        const auto element = factory.createDisplayElementContainer();
        fill->setName("meter");
        clipped->setName("clippedMeter");
        element->addChild(*fill);
        element->addChild(*clipped);
        meter = create<UIProgressMeter>(element);
        root().addChildView(meter);
    }

    double clipWidth() const {
        return meter->element()->getChildElementByClass<IClippableDisplayElementContainer>()->clipRect()->width;
    }

    // Members are made before the constructor body runs, so the element factory must be ready once
    // the GameFixture part is constructed.
    std::shared_ptr<IDisplayElement> fill = DisplayGlobalContext::elementFactory().createFilledDisplayElement(200, 10);
    std::shared_ptr<IDisplayElementContainer> clipped =
        DisplayGlobalContext::elementFactory().createDisplayElementContainer();
    std::shared_ptr<UIProgressMeter> meter;
};

TEST_F(UIProgressMeterTest, ShowsAShare) {
    struct Case {
        double value;
        double scale;
        double clipWidth;
    };
    // The scale is held between 0 and 1, and the clip width is that share of the fill's 200. At
    // exactly 0 a strip of 2 remains, below 0 none.
    for (const Case& expected : {Case{0.5, 0.5, 100}, Case{1.5, 1, 200}, Case{-1, 0, 0}, Case{0, 0, 2}}) {
        meter->setProgress(expected.value);
        EXPECT_EQ(fill->scaleX(), expected.scale);
        EXPECT_EQ(clipWidth(), expected.clipWidth);
    }
}

TEST_F(UIProgressMeterTest, GoesOnFromWhereItIs) {
    int ends = 0;
    meter->signalAnimationComplete.add([&] { ++ends; });
    meter->setNextValue(1);
    advance(300);
    const double reached = meter->progress();
    EXPECT_GT(reached, 0);
    // The new target takes over from the point reached, without a jump, and the replaced animation
    // sends no signal.
    meter->setNextValue(0.2, 0.5);
    EXPECT_EQ(meter->progress(), reached);
    EXPECT_EQ(ends, 0);
    advance(600);
    EXPECT_DOUBLE_EQ(meter->progress(), 0.2);
    EXPECT_EQ(ends, 1);
    meter->setNextValue(1);
    advance(100);
    // Setting a value outright cancels the animation: nothing moves the meter later, the target
    // follows, and no end is signalled.
    meter->setProgress(0.5);
    advance(2000);
    EXPECT_EQ(meter->progress(), 0.5);
    EXPECT_EQ(meter->targetValue(), 0.5);
    meter->setNextValue(1);
    meter->dispose();
    advance(2000);
    EXPECT_EQ(ends, 1);
}
