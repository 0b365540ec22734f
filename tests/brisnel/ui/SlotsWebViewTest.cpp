/*
 * Touches a headless stage beside and inside a web view, to check which focus events the view
 * sends and that it sends none once it is destroyed.
 */
#include "brisnel/ui/SlotsWebView.h"

#include "platform/display/SimulatedInput.h"

#include <gtest/gtest.h>

using namespace platform;

TEST(SlotsWebViewTest, TellsOfTheFocusUntilItIsGone) {
    SteppedClock clock;
    const Clock::Replacement replacement(clock);
    Loop loop(&clock);
    const auto stage = create<NativeStage>(1136, 640, NativeStage::Visibility::headless);
    auto view = create<brisnel::SlotsWebView>(*stage, Rect{100, 100, 500, 400}, "");
    std::string heard;
    view->addEventListener(NativeWebView::focusIn, [&] { heard += "in "; });
    view->addEventListener(NativeWebView::focusOut, [&] { heard += "out "; });
    const auto touch = [&](Point pixel) {
        simulated::mouse(TouchPhase::began, pixel);
        simulated::mouse(TouchPhase::ended, pixel);
        loop.advance(20);
    };
    // This point lies outside the view and the next one inside. The first touch tells "out" even
    // though no "in" came before it.
    touch({20, 20});
    touch({200, 200});
    EXPECT_EQ(heard, "out in ");
    // Destroying the view must take it off the stage and end its listening; otherwise the touch
    // outside would add another "out".
    view.reset();
    EXPECT_EQ(stage->numChildren(), 0);
    touch({20, 20});
    EXPECT_EQ(heard, "out in ");
}
