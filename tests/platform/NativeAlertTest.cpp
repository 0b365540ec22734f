#include "platform/extension/NativeAlert.h"

#include "platform/display/NativeAlertPanel.h"
#include "platform/display/SimulatedInput.h"

#include <gtest/gtest.h>

using namespace platform;

TEST(NativeAlertTest, IsDismissedByATouchOnItsButton) {
    SteppedClock clock;
    const Clock::Replacement replacement(clock);
    Loop loop(&clock);
    const auto stage = create<NativeStage>(1136, 640, NativeStage::Visibility::headless);
    const auto panel = create<NativeAlertPanel>(stage);
    const auto alert = Extension::open("com.ombrix.nativealert");
    int presses = 0;
    alert->status.add([&] { ++presses; });
    alert->call("show", {"Unable to Connect", "There may be a problem with your network settings.", "Retry"});

    const auto touch = [&](Point pixel) {
        for (const TouchPhase phase : {TouchPhase::began, TouchPhase::ended}) {
            simulated::mouse(phase, pixel);
            loop.advance(20);
        }
    };
    // The alert follows the window to its new size.
    simulated::resize(*stage, 1136, 1280);
    loop.advance(50);
    touch({568, 420});
    EXPECT_EQ(presses, 0);
    EXPECT_NE(NativeAlert::visible(), nullptr);
    touch({568, 840});
    EXPECT_EQ(presses, 1);
    EXPECT_EQ(NativeAlert::visible(), nullptr);
    EXPECT_EQ(stage->numChildren(), 0);
}
