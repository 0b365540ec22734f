/*
 * Checks percentages, kilobytes and time spans at the edges of rounding and of their ranges.
 */
#include "brisnel/common/NumberUtils.h"

#include <gtest/gtest.h>

using namespace brisnel::NumberUtils;

TEST(NumberUtilsTest, WritesShares) {
    // In a double, 0.29 * 100 is slightly below 29, and 0.57 and 0.58 behave alike, so cutting
    // would lose one. Shares outside 0 to 1 give 0.
    const std::pair<double, std::uint32_t> cases[] = {{0, 0},     {0.0123, 1},  {0.29, 29}, {0.456, 46}, {0.57, 57},
                                                      {0.58, 58}, {0.999, 100}, {1, 100},   {-0.1, 0},   {1.01, 0}};
    for (const auto& [share, percentage] : cases)
        EXPECT_EQ(toPercentage(share), percentage) << share;
}

TEST(NumberUtilsTest, WritesSizes) {
    EXPECT_EQ(toKBString(12'000), "12");
    EXPECT_EQ(toKBString(1'536'000), "1,536");
    EXPECT_EQ(toKBString(1'234'567'890), "1,234,568");
}

TEST(NumberUtilsTest, SplitsTimes) {
    constexpr double day = 86'400'000;
    const auto withDays = getDaysHoursMinutesSecondsFromMilliseconds;
    // 3,661,001 ms are 1 h, 1 min, 1 s and 1 ms; the last is dropped. Without days, the day
    // becomes 24 more hours.
    EXPECT_EQ(withDays(day + 3'661'001), (TimeSpan{1, 1, 1, 1}));
    EXPECT_EQ(getHoursMinutesSecondsFromMilliseconds(day + 3'661'001), (TimeSpan{0, 25, 1, 1}));
    EXPECT_EQ(withDays(59'999), (TimeSpan{0, 0, 0, 59}));
    EXPECT_EQ(withDays(-1), TimeSpan{});
    EXPECT_EQ(toDoubleDigitsString(9) + toDoubleDigitsString(100), "09100");
}
