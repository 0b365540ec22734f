/*
 * Feeds a timer with time by hand and counts its firings, including callbacks that restart or
 * destroy it.
 */
#include "sorbel/core/TickingTimer.h"

#include <gtest/gtest.h>

using namespace sorbel;

TEST(TickingTimer, FiresOncePerTickAndKeepsTheRest) {
    int fired = 0;
    TickingTimer timer(100, endless, [&] { ++fired; });
    timer.onTick(500);
    EXPECT_EQ(fired, 0);
    timer.start();
    // The 500 ms arrive in two ticks, but a tick fires once at most: 150 ms are left after the
    // first and 300 after the second, and three empty ticks use those up. The last finds nothing.
    for (const std::uint32_t delta : {250, 250, 0, 0, 0, 0})
        timer.onTick(delta);
    EXPECT_EQ(fired, 5);
    // The 60 ms survive the stop, those passed while stopped do not count, and 39 more make 99,
    // one short of firing.
    timer.onTick(60);
    timer.stop();
    timer.onTick(60);
    timer.start();
    timer.onTick(39);
    EXPECT_EQ(fired, 5);
    timer.onTick(1);
    EXPECT_EQ(fired, 6);
}

TEST(TickingTimer, HasStoppedBeforeItsLastFiring) {
    std::string heard;
    TickingTimer timer(10, 2);
    timer.setTimerCallback([&] { heard += timer.isRunning() ? 'r' : 's'; });
    timer.setTimerCompleteCallback([&] { heard += 'c'; });
    timer.start();
    for (int tick = 0; tick < 4; ++tick)
        timer.onTick(10);
    EXPECT_EQ(heard, "rsc");
    // The two firings are used up, so start alone does not revive the timer; restart does.
    timer.start();
    timer.onTick(10);
    EXPECT_EQ(heard, "rsc");

    timer.setTimerCompleteCallback([&] { timer.restart(); });
    timer.restart();
    for (int tick = 0; tick < 4; ++tick)
        timer.onTick(10);
    EXPECT_EQ(heard, "rscrsrs");
}

TEST(TickingTimer, MayBeGivenUpInItsOwnCallback) {
    auto timer = std::make_unique<TickingTimer>(10, 1);
    int completed = 0;
    // Destroys the timer within onTick, which must still reach the completion callback.
    timer->setTimerCallback([&] { timer.reset(); });
    timer->setTimerCompleteCallback([&] { ++completed; });
    timer->start();
    timer->onTick(10);
    EXPECT_EQ(completed, 1);
}
