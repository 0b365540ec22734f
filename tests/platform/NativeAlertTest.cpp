/*
 * Drives the alert extension from call to answer on a headless stage. The call shows the panel,
 * simulated mouse and key input goes to it, and the status signal adds each answer to one string
 * that the tests compare. The helpers advance the loop after their input, since that is what lets
 * the alert act on it.
 */
#include "platform/extension/NativeAlert.h"

#include "platform/display/NativePanel.h"
#include "platform/display/SimulatedInput.h"

#include <gtest/gtest.h>

using namespace platform;

namespace {

class NativeAlertTest : public testing::Test {
protected:
    NativeAlertTest() {
        alert->status.add([this](const std::string& button, const std::string&) { answers += button + ' '; });
    }
    /// Until the player has seen it.
    void show(std::initializer_list<Value> texts) {
        alert->call("show", texts);
        loop.advance(300);
    }
    void touch(Point pixel) { slide(pixel, pixel); }
    void slide(Point from, Point to) {
        simulated::mouse(TouchPhase::began, from);
        loop.advance(20);
        simulated::mouse(TouchPhase::ended, to);
        loop.advance(20);
    }

    // Members are built in this order and destroyed in reverse. The replacement and the loop refer
    // to the clock, so it has to come first.
    SteppedClock clock;
    const Clock::Replacement replacement{clock};
    Loop loop{&clock};
    const std::shared_ptr<NativeStage> stage = create<NativeStage>(1136, 640, NativeStage::Visibility::headless);
    const std::shared_ptr<NativePanel> panel = makeAlertPanel(stage);
    const std::shared_ptr<Extension> alert = Extension::open("com.ombrix.nativealert");
    std::string answers;
};

} // namespace

TEST_F(NativeAlertTest, IsDismissedByATouchOnItsButton) {
    show({"Unable to Connect", "There may be a problem with your network settings.", "Retry"});

    // The alert follows the window to its new size.
    simulated::resize(*stage, 2272, 1280);
    loop.advance(50);
    // Twice the window size moves the button from (568, 420) to (1136, 840), so its old place no
    // longer answers. A press that begins on the button but ends elsewhere is no answer either.
    touch({568, 420});
    slide({1136, 840}, {568, 420});
    EXPECT_EQ(answers, "");
    EXPECT_NE(NativeAlert::visible(), nullptr);
    touch({1136, 840});
    EXPECT_EQ(answers, "pressed ");
    EXPECT_EQ(NativeAlert::visible(), nullptr);
    EXPECT_EQ(stage->numChildren(), 0);
}

TEST_F(NativeAlertTest, CanOfferAnotherWay) {
    show({"Unable to Connect", "", "Retry", "Go Back"});
    // With two buttons the second one lies left of the middle at 568.
    touch({430, 430});
    EXPECT_EQ(answers, "otherPressed ");
}

TEST_F(NativeAlertTest, KeepsTheKeysFromWhatLiesBelow) {
    int keys = 0;
    stage->addEventListener(KeyEvent::keyDown, [&] { ++keys; });
    const auto pressBack = [&] {
        simulated::key(KeyEvent::back);
        loop.advance(50);
    };
    show({"Unable to Connect", "", "Retry"});
    pressBack();
    EXPECT_TRUE(alert->call("hide").boolean());
    EXPECT_FALSE(alert->call("hide").boolean());
    pressBack();
    EXPECT_EQ(keys, 0) << "the second of two quick presses still meant the alert";
    EXPECT_FALSE(loop.isStopped());
    // Once this time has passed the key belongs to the stage again: its listener hears it, and the
    // loop stops.
    loop.advance(200);
    pressBack();
    EXPECT_EQ(keys, 1);
    EXPECT_TRUE(loop.isStopped());
}
