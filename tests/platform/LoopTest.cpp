/*
 * Runs the loop through its timers, frames, posted calls and background work. Most tests step a
 * clock by hand, so timers come due at exact milliseconds and their order can be read from a
 * string of letters. Work done on other threads takes real time, and its result is brought back to
 * the loop's own thread, which is why the tests can gather results without locks.
 */
#include "platform/runtime/Loop.h"

#include "Refusals.h"
#include "platform/core/Value.h"
#include "platform/runtime/Timer.h"

#include <gtest/gtest.h>

#include <chrono>
#include <stdexcept>
#include <thread>

using namespace platform;

namespace {

class LoopTest : public testing::Test {
protected:
    SteppedClock clock;
    Clock::Replacement replacement{clock};
    Loop loop{&clock};
};

} // namespace

TEST_F(LoopTest, FiresTimersInOrderBetweenFrames) {
    std::string heard;
    const auto endless = create<Timer>(100);
    endless->fired.add([&] { heard += 'e'; });
    endless->start();
    const auto twice = create<Timer>(40, 2);
    twice->fired.add([&] { heard += 't'; });
    twice->start();
    after(100, [&] {
        heard += 'a';
        after(0, [&] { heard += '0'; });
    });
    const auto stopped = after(50, [&] { heard += 'x'; });
    stopped->stop();
    loop.advance(220);
    // The first two come at 40 and 80. At 100 the endless timer goes before the one set later, and
    // the call set for no delay follows in the same moment. The last e is due at 200, and the
    // stopped timer leaves no x.
    EXPECT_EQ(heard, "ttea0e");
}

TEST_F(LoopTest, CallsEveryTimeUntilStoppedOrUntilItsObjectIsGone) {
    auto owner = record();
    int own = 0;
    // What every() returns is not kept, yet the calls go on. They end with the object they are
    // bound to, after 10 and 20 ms here, or when the timer passed in is stopped, after 40 ms.
    every(10, bound(owner.get(), [&] { ++own; }));
    int counted = 0;
    every(10, [&](Timer& timer) {
        if (++counted == 4)
            timer.stop();
    });
    loop.advance(25);
    EXPECT_EQ(own, 2);
    owner.reset();
    loop.advance(100);
    EXPECT_EQ(own, 2);
    EXPECT_EQ(counted, 4);
}

TEST_F(LoopTest, ATimerNobodyHoldsHasStopped) {
    bool fired = false;
    auto timer = create<Timer>(10);
    timer->fired.add([&] { fired = true; });
    timer->start();
    timer.reset();
    loop.advance(50);
    EXPECT_FALSE(fired);
}

TEST_F(LoopTest, FramesKeepTheirRateAndTimersTheirTime) {
    int frames = 0;
    double seconds = 0;
    loop.onFrame = [&](double passed) {
        ++frames;
        seconds += passed;
    };
    loop.advance(1000);
    EXPECT_NEAR(frames, 60, 1);
    EXPECT_NEAR(seconds, 1, 0.02);

    frames = 0;
    int ticks = 0;
    const auto timer = create<Timer>(100);
    timer->fired.add([&] { ++ticks; });
    timer->start();
    // Timers do not wait for frames: with one frame a second, 3000 ms still hold 30 ticks of 100
    // ms.
    loop.setFrameRate(1);
    loop.advance(3000);
    EXPECT_NEAR(frames, 3, 1);
    EXPECT_EQ(ticks, 30);
}

TEST_F(LoopTest, ReportsAThrownErrorOnceAndGoesOn) {
    int reported = 0;
    int fired = 0;
    loop.uncaughtError.add([&](UncaughtError& error) {
        ++reported;
        error.isHandled = true;
    });
    const auto timer = create<Timer>(10);
    timer->fired.add([&] {
        // The first of the five calls, at 10 ms, throws. Those at 20 to 50 ms must still come.
        if (++fired == 1)
            throw std::runtime_error("first");
    });
    timer->start();
    loop.advance(55);
    EXPECT_EQ(reported, 1);
    EXPECT_EQ(fired, 5);
}

TEST(Loop, RunsWhatOtherThreadsPostOnItsOwn) {
    Loop loop;
    std::thread::id ranOn;
    std::thread worker([&] { loop.post([&] { ranOn = std::this_thread::get_id(); }); });
    EXPECT_TRUE(loop.runUntil([&] { return ranOn != std::thread::id(); }, 5000));
    EXPECT_EQ(ranOn, std::this_thread::get_id());
    worker.join();
}

/// A wait that is over before it has begun is none: the window would take it for one without an end.
TEST(Loop, WaitsForSomeTimeOrNotAtAll) {
    struct HurryingClock : SteppedClock {
        // Each reading moves the time on by 3 ms. A moment that lay ahead when the loop checked it
        // may thus have passed when the wait is worked out, which would give zero or less.
        double sinceStart() const override { return _ms += 3; }
        mutable double _ms = 0;
    };
    struct Waiter : LoopSource {
        void poll() override {}
        bool wait(double ms) override {
            shortest = std::min(shortest, ms);
            return true;
        }
        double shortest = 1000;
    };
    const HurryingClock clock;
    const Clock::Replacement replacement(clock);
    Loop loop;
    Waiter window;
    loop.addSource(window);
    loop.advance(1000);
    EXPECT_GT(window.shortest, 0);
    EXPECT_LT(window.shortest, 1000);
    // The window is declared after the loop and is destroyed first, so the loop must let go of it
    // here.
    loop.removeSource(window);
}

TEST_F(LoopTest, IsStoppedBeforeItRuns) {
    loop.stop();
    bool hasRun = false;
    after(0, [&] {
        hasRun = true;
        loop.stop();
    });
    // A stop made before the run still counts: the run returns at once, without even the call that
    // is already due.
    loop.run();
    EXPECT_FALSE(hasRun);
}

TEST_F(LoopTest, WaitsForWorkInTheBackgroundWhileItsClockStandsStill) {
    std::string heard;
    loop.uncaughtError.add([&](UncaughtError& error) {
        heard += 'e';
        error.isHandled = true;
    });
    // The first function runs on a worker, and the one it returns runs on the loop.
    loop.background([&]() -> std::function<void()> {
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        return [&] { heard += 'd'; };
    });
    after(1, [&] { heard += 't'; });
    loop.advance(2);
    // The work takes 20 ms of real time, the timer only 1 ms of the stepped clock. The result
    // still comes first, because the clock waits for it.
    EXPECT_EQ(heard, "dt");
    loop.background([]() -> std::function<void()> { throw std::runtime_error("in the background"); });
    loop.advance(2);
    EXPECT_EQ(heard, "dte");
}

TEST_F(LoopTest, WorksWithoutTheThreadsThatTheSystemRefuses) {
    const auto threadOfWork = [&] {
        std::thread::id thread;
        bool isDone = false;
        loop.background([&] {
            thread = std::this_thread::get_id();
            return std::function([&] { isDone = true; });
        });
        EXPECT_TRUE(loop.runUntil([&] { return isDone; }, 100));
        return thread;
    };
    {
        // When no thread can be had, the work runs on the loop's own thread instead of being lost.
        // The next piece gets a thread again.
        const Refusals busy(Refusals::Call::makeThread, 1);
        EXPECT_EQ(threadOfWork(), std::this_thread::get_id());
        EXPECT_EQ(busy.count(), 1);
    }
    EXPECT_NE(threadOfWork(), std::this_thread::get_id());
}

TEST_F(LoopTest, BringsResultsAsLateAsItIsTold) {
    loop.onResultAwaited = [] { return 30; };
    bool hasCome = false;
    loop.background([&]() -> std::function<void()> { return [&] { hasCome = true; }; });
    loop.advance(29);
    EXPECT_FALSE(hasCome);
    loop.advance(2);
    EXPECT_TRUE(hasCome);
}
