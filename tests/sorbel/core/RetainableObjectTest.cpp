/*
 * Checks that a release at 0 leaves no debt: the two retains after it still count 2.
 */
#include "sorbel/core/RetainableObject.h"

#include <gtest/gtest.h>

using namespace sorbel;

TEST(RetainableObject, NeverCountsBelowZero) {
    RetainableObject object;
    object.release();
    object.retain();
    object.retain();
    EXPECT_EQ(object.retainCount(), 2u);
    for (int time = 0; time < 3; ++time)
        object.release();
    EXPECT_EQ(object.retainCount(), 0u);
}
