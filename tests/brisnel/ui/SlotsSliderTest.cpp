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
        loop.runUntil([&] { return isStarted; }, 10'000);
        slider = platform::create<SlotsSlider>("music");
        root().addChildView(slider);
        loop.runUntil([this] { return slider->isReady(); }, 10'000);
        slider->bindEvent(SlotsSlider::newValueOf("music"),
                          [this](sorbel::IDataEvent& event) { told.push_back(event.get("value").integer()); });
    }

    double knobX() const { return slider->element()->getChildElementByName("btnSlider")->x(); }
    /// From where the knob is.
    void drag(double pixels) {
        const Point start{512 + 2 * knobX(), 384};
        simulate(TouchPhase::began, start);
        simulate(TouchPhase::moved, {start.x + pixels, start.y});
        simulate(TouchPhase::ended, {start.x + pixels, start.y});
    }
    void simulate(TouchPhase phase, Point pixel) {
        platform::simulated::mouse(phase, pixel);
        advance(20);
    }

    std::shared_ptr<SlotsSlider> slider;
    std::vector<std::int64_t> told;
};

} // namespace

TEST_F(SlotsSliderTest, TellsWhereItsKnobIsDragged) {
    ASSERT_EQ(slider->rightLimit(), 80);
    drag(40);
    EXPECT_EQ(knobX(), 20);
    EXPECT_EQ(slider->value(), 62);
    EXPECT_EQ(told, (std::vector<std::int64_t>{62, 62}));
}

TEST_F(SlotsSliderTest, BringsBackAKnobFromOutsideItsLimits) {
    slider->setSlider(100, 100);
    drag(-40);
    EXPECT_EQ(knobX(), 60);
    EXPECT_EQ(slider->value(), 87);
}
