/*
 * Formats numbers for several locales and settings and compares the text. Grouping and separators
 * follow the locale, while the digits stay 0 to 9 even for Arabic and Persian.
 */
#include "platform/runtime/NumberFormatter.h"

#include <gtest/gtest.h>

#include <limits>

using platform::NumberFormatter;

TEST(NumberFormatter, FollowsTheLocaleWithEuropeanDigits) {
    const std::pair<const char*, const char*> cases[] = {
        {"en-US", "1,234,567.89"}, {"en_US", "1,234,567.89"}, {"de-DE", "1.234.567,89"}, {"ko-KR", "1,234,567.89"},
        {"ar-EG", "1,234,567.89"}, {"hi-IN", "12,34,567.89"}, {"fa", "1,234,567.89"}};
    for (const auto& [locale, text] : cases)
        EXPECT_EQ(NumberFormatter(locale).format(1234567.89), text) << locale;
    // Spanish locale data groups only from five digits on, yet four are grouped here.
    EXPECT_EQ(NumberFormatter("es-ES").format(4000), "4.000");
    // The lowest value has no positive counterpart, so dropping its sign first would overflow.
    EXPECT_EQ(NumberFormatter("en").formatInt(std::numeric_limits<std::int64_t>::min()), "-9,223,372,036,854,775,808");
}

TEST(NumberFormatter, RoundsAndFillsTheFraction) {
    NumberFormatter formatter("en-US");
    EXPECT_EQ(formatter.format(1000), "1,000");
    EXPECT_EQ(formatter.format(1.5), "1.5");
    EXPECT_EQ(formatter.format(0.05), "0.05");
    // This is an exact tie in binary, as is 2.5 below, and both go away from zero.
    EXPECT_EQ(formatter.format(-0.125), "-0.13");
    formatter.setTrailingZeros(true);
    EXPECT_EQ(formatter.format(1.5), "1.50");
    formatter.setLeadingZero(false);
    EXPECT_EQ(formatter.format(0.5), ".50");
    formatter.setFractionDigits(0);
    // The zero stays when there is no fraction, or no digit would be left.
    EXPECT_EQ(formatter.format(0), "0");
    EXPECT_EQ(formatter.format(1234.56), "1,235");
    EXPECT_EQ(formatter.format(2.5), "3");
}
