#include "sorbel/core/ServerTime.h"

#include "platform/runtime/Clock.h"

#include <gtest/gtest.h>

using namespace platform;
using namespace sorbel;

namespace {

/// A clock whose time since the start can also go back.
class LooseClock : public Clock {
public:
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
    Clock::Replacement replacement{clock};
    ServerTime time;
};

constexpr const char* date = "2024-05-01T12:00:00Z";
constexpr double dateTime = 1'714'564'800'000;

} // namespace

TEST_F(ServerTimeTest, CountsEachFrameWithinItsBounds) {
    pass(0);
    EXPECT_EQ(time.tick(), 10u);
    pass(16);
    EXPECT_EQ(time.tick(), 16u);
    pass(1500);
    EXPECT_EQ(time.tick(), 1000u);
    EXPECT_EQ(time.time(), 1'000'000 + 10 + 16 + 1000);
}

TEST_F(ServerTimeTest, AsksForTheServersTimeAfterAJump) {
    struct Case {
        double gap;
        double counted;
        bool isRequested;
    };
    for (const Case& jump : {Case{1000, 1000, false}, {1500, 1000, true}, {-10, 10, false}, {-11, 10, true}}) {
        time = ServerTime();
        ASSERT_TRUE(time.setTime(date));
        ASSERT_TRUE(time.isServerTimeReady());
        pass(jump.gap);
        EXPECT_EQ(time.time(), dateTime + jump.counted) << jump.gap;
        EXPECT_EQ(time.isTimeRequested(), jump.isRequested) << jump.gap;
        EXPECT_EQ(time.isServerTimeReady(), !jump.isRequested) << jump.gap;
    }
}

TEST_F(ServerTimeTest, TakesADateOnlyWhenItAskedForOne) {
    EXPECT_FALSE(time.setTime("yesterday"));
    EXPECT_TRUE(time.isTimeRequested());
    EXPECT_EQ(time.time(), 1'000'000);

    clock.ms += 700;
    EXPECT_TRUE(time.setTime(date));
    pass(20);
    EXPECT_EQ(time.time(), dateTime + 20);
    EXPECT_TRUE(time.setTime("2030-01-01T00:00:00Z"));
    EXPECT_TRUE(time.setTime("yesterday"));
    EXPECT_EQ(time.time(), dateTime + 20);

    time.onPause();
    EXPECT_FALSE(time.isServerTimeReady());
    EXPECT_FALSE(time.isTimeRequested());
    time.onResume();
    EXPECT_TRUE(time.isTimeRequested());
}
