/*
 * Runs the server clock on a clock the test moves by hand, and checks its frame ticks, its time
 * and when it asks for a new date. A date is accepted while one is requested, after which time
 * goes on from it with the clock. A large jump or a pause makes the time unready until another
 * date arrives.
 */
#include "sorbel/core/ServerTime.h"

#include "platform/runtime/Clock.h"

#include <gtest/gtest.h>

using namespace platform;
using namespace sorbel;

namespace {

/// A clock whose time since the start can also go back.
class LooseClock : public Clock {
public:
    // Constant, so that 1,000,000 is recognisable as the time before any server date was taken.
    double wallTime() const override { return 1'000'000; }
    double sinceStart() const override { return ms; }
    double ms = 5000.5;
};

class ServerTimeTest : public testing::Test {
protected:
    void pass(double ms) {
        clock.ms += ms;
        time.update();
    }

    LooseClock clock;
    // The order of these members matters: the replacement refers to the clock, and time is
    // constructed once the replacement is in place.
    Clock::Replacement replacement{clock};
    ServerTime time;
};

constexpr const char* date = "2024-05-01T12:00:00Z";
constexpr double dateTime = 1'714'564'800'000;

} // namespace

TEST_F(ServerTimeTest, CountsEachFrameWithinItsBounds) {
    // A frame counts at least 10 and at most 1000 ms, whatever the clock says.
    for (const auto& [passed, counted] : {std::pair{0.0, 10u}, {16, 16u}, {1500, 1000u}}) {
        pass(passed);
        EXPECT_EQ(time.tick(), counted);
    }
}

TEST_F(ServerTimeTest, GoesOnWhereNoFrameIsCounted) {
    constexpr double hour = 3'600'000;
    EXPECT_EQ(time.time(), 1'000'000);
    ASSERT_TRUE(time.setTime(date));
    time.onPause();
    clock.ms += hour;
    EXPECT_EQ(time.time(), dateTime + hour) << "in the background";
    time.onResume();
    pass(16);
    EXPECT_EQ(time.time(), dateTime + hour + 16) << "before the server is asked";
}

TEST_F(ServerTimeTest, AsksForTheServersTimeAfterAJump) {
    // Both limits are still tolerated: 1000 ms forward and 10 ms back ask for nothing, while -11
    // does.
    for (const auto& [gap, isRequested] : {std::pair{1000.0, false}, {1500, true}, {-10, false}, {-11, true}}) {
        // A fresh object for each gap, so that a request left by the former round cannot decide
        // this one.
        time = ServerTime();
        ASSERT_TRUE(time.setTime(date));
        ASSERT_TRUE(time.isServerTimeReady());
        pass(gap);
        EXPECT_EQ(time.isTimeRequested(), isRequested) << gap;
        EXPECT_EQ(time.isServerTimeReady(), !isRequested) << gap;
    }
}

TEST_F(ServerTimeTest, TakesADateOnlyWhenItAskedForOne) {
    EXPECT_FALSE(time.setTime("yesterday"));
    EXPECT_TRUE(time.isTimeRequested());
    EXPECT_EQ(time.time(), 1'000'000);

    // These 700 ms pass before the date arrives and must not be added to it; just the 20 ms after
    // it count.
    clock.ms += 700;
    EXPECT_TRUE(time.setTime(date));
    pass(20);
    EXPECT_EQ(time.time(), dateTime + 20);
    // With no request open the argument is ignored, even an unreadable one, and the answer is
    // still true.
    EXPECT_TRUE(time.setTime("2030-01-01T00:00:00Z"));
    EXPECT_TRUE(time.setTime("yesterday"));
    EXPECT_EQ(time.time(), dateTime + 20);

    // Pausing makes the time unready without asking; the request follows on resuming.
    time.onPause();
    EXPECT_FALSE(time.isServerTimeReady());
    EXPECT_FALSE(time.isTimeRequested());
    time.onResume();
    EXPECT_TRUE(time.isTimeRequested());
}
