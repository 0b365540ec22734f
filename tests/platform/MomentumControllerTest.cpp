/*
 * Plays a pan gesture's signals by hand and checks the offset the controller returns on each
 * update: during the drag, after its end and after a reset.
 */
#include "platform/display/MomentumController.h"

#include "platform/display/Sprite.h"

#include <gtest/gtest.h>

using namespace platform;

TEST(MomentumController, FollowsAFingerAndGlidesOn) {
    constexpr double frame = 1000.0 / 60;
    const auto pan = create<PanGesture>(create<Sprite>(), &Point::y);
    const auto momentum = create<MomentumController>();
    momentum->follow(*pan);
    pan->began.dispatch(0);
    pan->changed.dispatch(100);
    // Each frame takes a fifth of what is left of the 100: 20, then 16 of 80, then 12.8 of 64.
    for (const double offset : {20.0, 16.0, 12.8})
        EXPECT_DOUBLE_EQ(momentum->update(frame), offset);
    pan->ended.dispatch();
    EXPECT_DOUBLE_EQ(momentum->update(frame), 10.24);
    EXPECT_NEAR(momentum->update(frame), 8.51, 0.005);
    momentum->reset();
    EXPECT_EQ(momentum->update(frame), 0);

    pan->began.dispatch(0);
    pan->changed.dispatch(100);
    EXPECT_NEAR(momentum->update(2 * frame), 44.7, 0.05);
}
