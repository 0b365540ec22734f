/*
 * Checks how a ScreenManager follows its stage and how DisplayGlobalContext hands it out. The
 * fixture runs a headless stage of 1136 by 640 on a clock moved by hand, and ResizeCounter stands
 * in for whoever listens to size changes. The context is static and outlives a test, so the
 * fixture's destructor tears it down.
 */
#include "sorbel/display/ScreenManager.h"

#include "platform/display/SimulatedInput.h"
#include "platform/runtime/Error.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/element/VitrelDisplayElementFactory.h"
#include "sorbel/display/element/VitrelDisplayInputManager.h"

#include <gtest/gtest.h>

using namespace sorbel;
using platform::create;
using platform::NativeStage;
using platform::Point;
using platform::Rect;

namespace {

class ResizeCounter : public IStageResizeHandler {
public:
    void onStageResize() override { ++count; }
    int count = 0;
};

class ScreenManagerTest : public testing::Test {
protected:
    ~ScreenManagerTest() override { DisplayGlobalContext::tearDown(); }

    void resize(int width, int height) {
        platform::simulated::resize(*stage, width, height);
        loop.advance(20);
    }

    platform::SteppedClock clock;
    platform::Loop loop{&clock};
    std::shared_ptr<NativeStage> stage = create<NativeStage>(1136, 640, NativeStage::Visibility::headless);
    // Members are built in the order they are declared, so stage and resizes must stay above
    // screen, which takes both.
    ResizeCounter resizes;
    std::shared_ptr<ScreenManager> screen = create<ScreenManager>(stage, resizes, Point{0.5, 0.5});
};

} // namespace

TEST_F(ScreenManagerTest, TellsOfEachNewSizeOnce) {
    resize(1136, 640);
    screen->setViewport({-568, -320, 1136, 640});
    EXPECT_EQ(resizes.count, 0);
    // A size equal to the last one counts for nothing, nor does a new viewport. The event after
    // this resize brings 800 by 600 again, so the count stays at 1.
    resize(800, 600);
    stage->dispatchEvent(platform::Event(NativeStage::resize));
    EXPECT_EQ(resizes.count, 1);
    EXPECT_EQ(screen->stageBounds(), (Rect{0, 0, 800, 600}));
}

TEST_F(ScreenManagerTest, MeasuresTheScreen) {
    // The smaller ratio wins: 1136 / 568 = 2 and 640 / 640 = 1 give 1. Below, 11.36 and 4 give 4.
    EXPECT_EQ(screen->calculateScaleToFitStage(568, 640), 1);
    EXPECT_EQ(screen->calculateScaleToFitStage(100, 160), 4);
    // The margin of 10 narrows the screen on its sides: -5 rises to 10, and 700 falls to 640 - 10
    // = 630.
    EXPECT_EQ(screen->clampPointToScreen({-5, 700}, 10), (Point{10, 630}));
}

TEST_F(ScreenManagerTest, IsSetUpOnceForAllViews) {
    const auto elements = create<VitrelDisplayElementFactory>();
    EXPECT_THROW(DisplayGlobalContext::screenManager(), platform::Error);
    DisplayGlobalContext::setup(elements, nullptr, screen);
    EXPECT_FALSE(DisplayGlobalContext::isSetup());
    // Setup may come in parts. This call brings the input manager factory that was null before,
    // its own null doesn't take the screen away, and the element factory given first is kept.
    DisplayGlobalContext::setup(create<VitrelDisplayElementFactory>(), create<VitrelDisplayInputManagerFactory>(),
                                nullptr);
    EXPECT_TRUE(DisplayGlobalContext::isSetup());
    EXPECT_EQ(&DisplayGlobalContext::elementFactory(), elements.get());
}
