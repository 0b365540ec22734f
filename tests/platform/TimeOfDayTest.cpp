/*
 * Turns one local time, in milliseconds, into text for two locales, one with 12 hours and one with
 * 24.
 */
#include "platform/runtime/TimeOfDay.h"

#include <gtest/gtest.h>

#include <ctime>

TEST(TimeOfDay, FollowsTheLocaleAndTheClockOfTheDevice) {
    // With -1, mktime finds out itself whether summer time applies.
    std::tm evening{.tm_min = 13, .tm_hour = 23, .tm_mday = 24, .tm_mon = 11, .tm_year = 126, .tm_isdst = -1};
    const double time = static_cast<double>(std::mktime(&evening)) * 1000;
    EXPECT_EQ(platform::timeOfDay(time, "en-US"), "11:13 PM");
    EXPECT_EQ(platform::timeOfDay(time, "de-DE"), "23:13");
}
