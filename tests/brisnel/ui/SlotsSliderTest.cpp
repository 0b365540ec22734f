/*
 * Drives a slider with simulated touches and compares the place of its knob with the values it
 * reports. The fixture first gets the packed assets ready, then creates the slider, waits until it
 * is ready and collects each new value in told. The knob runs from -80 to 80 units around the
 * middle, which maps to 0 to 100 with fractions cut off: at 20 the value is 100 * 100 / 160 =
 * 62.5, told as 62.
 */
#include "brisnel/ui/SlotsSlider.h"

#include "platform/display/SimulatedInput.h"
#include "sorbel/GameFixture.h"
#include "sorbel/assets/AssetManager.h"
#include "sorbel/game/GameInitEvents.h"
#include "sorbel/game/assets/InitAssetManagerCommand.h"

using namespace brisnel;
using platform::Point;
using platform::TouchPhase;

namespace {

/// The slider in the middle of the screen, as the game ships it. A unit is two pixels there.
class SlotsSliderTest : public GameFixture {
protected:
    SlotsSliderTest() {
        const platform::files::Path application = PACKED_CONTENT "/application";
        injector().mapValue(platform::create<sorbel::AssetManager>(application / "assets", application / "downloads",
                                                                   sorbel::DlcIndex(), "",
                                                                   sorbel::DeviceCategory{"mdpi", 1}));
        injector().mapAlias<sorbel::IAssetManager, sorbel::AssetManager>();
        bool isStarted = false;
        bus().on<sorbel::AssetManagerReady>([&] { isStarted = true; });
        game->context()->commandMap()->execute<sorbel::InitAssetManagerCommand>();
        // The slider takes its layout from the assets, so they have to be ready before it is
        // created. The limit keeps a failed start from waiting forever.
        loop.runUntil([&] { return isStarted; }, 10'000);
        slider = platform::create<SlotsSlider>("music");
        root().addChildView(slider);
        loop.runUntil([this] { return slider->isReady(); }, 10'000);
        slider->bindEvent(SlotsSlider::newValueOf("music"),
                          [this](sorbel::IDataEvent& event) { told.push_back(event.get("value").integer()); });
    }

    double knobX() const { return slider->element()->getChildElementByName("btnSlider")->x(); }
    /// A place on the bar, so many units from its middle.
    static Point on(double x, double y = 0) { return {512 + 2 * x, 384 + 2 * y}; }
    // The way needs at least one point, since its first and last are read without a check. The
    // first is also sent as a move, which leaves the knob where the touch put it.
    void drag(std::initializer_list<Point> way) {
        simulate(TouchPhase::began, *way.begin());
        for (const Point pixel : way)
            simulate(TouchPhase::moved, pixel);
        simulate(TouchPhase::ended, *std::prev(way.end()));
    }
    void simulate(TouchPhase phase, Point pixel) {
        platform::simulated::mouse(phase, pixel);
        // Time passes after each touch, so that it is handled before the next one.
        advance(20);
    }

    std::shared_ptr<SlotsSlider> slider;
    std::vector<std::int64_t> told;
};

} // namespace

TEST_F(SlotsSliderTest, KeepsItsKnobUnderTheFinger) {
    ASSERT_EQ(slider->rightLimit(), 80);
    // The finger takes the knob 4 units beside its middle and keeps that distance: 24 - 4 = 20.
    drag({on(4), on(24)});
    EXPECT_EQ(knobX(), 20);
    EXPECT_EQ(slider->value(), 62);
    EXPECT_EQ(told.back(), 62);
    // Far from the bar, and back from beyond its end.
    drag({on(20), on(200, 150), on(0, 150)});
    EXPECT_EQ(knobX(), 0);
    EXPECT_EQ(told.back(), 50);
    // At 200 units the knob stopped at its limit of 80, which is 100; unlimited, the value would
    // have gone beyond. The height of the finger plays no part.
    EXPECT_EQ(*std::ranges::max_element(told), 100);
}

TEST_F(SlotsSliderTest, SetsTheValueByATapOnTheBar) {
    simulate(TouchPhase::began, on(-40, 15));
    // The knob jumps as soon as the touch begins, without waiting for its end: (-40 + 80) / 160 is
    // 25 of 100.
    EXPECT_EQ(knobX(), -40);
    EXPECT_EQ(told, (std::vector<std::int64_t>{25}));
    simulate(TouchPhase::ended, on(-40, 15));
    EXPECT_EQ(slider->value(), 25);
}

TEST_F(SlotsSliderTest, BringsBackAKnobFromOutsideItsLimits) {
    slider->setSlider(100, 100);
    // The finger moves 20 units to the left, and the knob ends 20 left of its limit of 80, not of
    // the 100 where it was taken: (60 + 80) / 160 gives 87.
    drag({on(100), on(80)});
    EXPECT_EQ(knobX(), 60);
    EXPECT_EQ(slider->value(), 87);
}
