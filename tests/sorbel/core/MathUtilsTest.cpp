/*
 * Checks random drawing, angles between screen points and the splitting of a matrix into rotation
 * and scale.
 */
#include "sorbel/core/MathUtils.h"

#include <gtest/gtest.h>

#include <limits>
#include <map>

using namespace platform;
using namespace sorbel;
using std::numbers::pi;

TEST(MathUtils, DrawsIntegersUniformly) {
    // A source just below 1 shows that the upper bound is left out: rnd(0, 2) gives 1. For the
    // full int range, 4294967295 * 0.999999 is cut to 4294963000, and adding the minimum gives
    // 2147479352; that span does not fit an int.
    Random::setSource([] { return 0.999999; });
    EXPECT_EQ(rnd(3, 3), 3);
    EXPECT_EQ(rnd(0, 2), 1);
    EXPECT_EQ(rnd(-5, -2), -3);
    EXPECT_EQ(rnd(std::numeric_limits<int>::min(), std::numeric_limits<int>::max()), 2147479352);

    // Replaces the constant source with a repeatable one. Three entries have 6 orders, so 6000
    // rounds should give about 1000 of each.
    Random::seed(1);
    std::map<std::vector<int>, int> orders;
    for (int round = 0; round < 6000; ++round) {
        std::vector<int> list{1, 2, 3};
        shuffleVector(list);
        ++orders[list];
    }
    EXPECT_EQ(orders.size(), 6u);
    for (const auto& [order, count] : orders)
        EXPECT_NEAR(count, 1000, 150);
    EXPECT_EQ(getRandomEntry(std::vector{7}), 7);
    EXPECT_EQ(getRandomEntry(std::vector<int>()), 0);
}

TEST(MathUtils, MeasuresTheAngleBetweenPointsOfTheScreen) {
    // Screen y grows downwards, so the point at y = -1 lies above and its angle is a quarter turn.
    EXPECT_DOUBLE_EQ(getAngle(0, 0, 0, -1), pi / 2);
    EXPECT_DOUBLE_EQ(getAngle(0, 0, 0, 1), 3 * pi / 2);
    EXPECT_DOUBLE_EQ(getAngle(0, 0, -1, 0), pi);
    // Angles are not brought into one range from 0: right and down gives -pi / 4, while straight
    // down gives 3 * pi / 2.
    EXPECT_DOUBLE_EQ(getAngle(0, 0, 1, 1), -pi / 4);
    EXPECT_EQ(getAngle(2, 2, 2, 2), 0);
}

TEST(MathUtils, TakesAMatrixApart) {
    for (const double turn : {0.0, 0.7, pi / 2, 2.5, pi, -pi / 2, -2.0}) {
        const double c = std::cos(turn);
        const double s = std::sin(turn);
        const RotationAndScale parts = rotationAndScaleOf(2 * c, 2 * s, -3 * s, 3 * c);
        EXPECT_NEAR(parts.rotation, turn, 1e-9);
        EXPECT_NEAR(parts.scaleX, 2, 1e-9);
        EXPECT_NEAR(parts.scaleY, 3, 1e-9);
    }
    const RotationAndScale quarter = rotationAndScaleOf(0, -2, 3, 0);
    EXPECT_EQ(quarter.scaleX, 2);
    EXPECT_EQ(quarter.scaleY, 3);
    // Both zeros must give pi, although atan2 would answer -pi for the negative one. The mirroring
    // in x comes out as a half turn with a negative scaleY.
    for (const double zero : {0.0, -0.0}) {
        const RotationAndScale mirrored = rotationAndScaleOf(-2, zero, 0, 3);
        EXPECT_EQ(mirrored.rotation, pi);
        EXPECT_EQ(mirrored.scaleX, 2);
        EXPECT_EQ(mirrored.scaleY, -3);
    }
}
