/*
 * Converts reals to 32-bit integers, by cutting the fraction and wrapping at 2^32, and writes
 * integers with grouped digits.
 */
#include "sorbel/core/Numbers.h"

#include <gtest/gtest.h>

#include <limits>

using namespace sorbel;

TEST(Numbers, ConvertEveryRealTo32Bits) {
    EXPECT_EQ(toInt32(-3.7), -3);
    EXPECT_EQ(toUint32(-1), 4294967295u);
    EXPECT_EQ(toInt32(2147483648.0), std::numeric_limits<std::int32_t>::min());
    // Five full turns of 2^32 fall away and leave 7; 1e300 is a multiple of 2^32 and leaves 0.
    EXPECT_EQ(toInt32(4294967296.0 * 5 + 7), 7);
    EXPECT_EQ(toUint32(1e300), 0u);
    EXPECT_EQ(toInt32(std::numeric_limits<double>::quiet_NaN()), 0);
    EXPECT_EQ(toInt32(-std::numeric_limits<double>::infinity()), 0);
}

TEST(Numbers, GroupDigits) {
    EXPECT_EQ(groupDigits(999), "999");
    EXPECT_EQ(groupDigits(-999), "-999");
    EXPECT_EQ(groupDigits(-1005), "-1,005");
    EXPECT_EQ(groupDigits(1234567), "1,234,567");
    // The magnitude of this value does not fit an int64, so simply negating it would overflow.
    EXPECT_EQ(groupDigits(std::numeric_limits<std::int64_t>::min()), "-9,223,372,036,854,775,808");
}
