/*
 * Pins a seeded random generator to exact numbers and internal states, and checks the drawing
 * helpers by counting. The generator tests compare whole sequences, so a change in the algorithm
 * or in the steps taken for a draw shows up. The helper tests set no seed, so they draw many times
 * and allow a margin around the expected share.
 */
#include "brisnel/common/random/RandomNumberGeneratorUtil.h"
#include "platform/runtime/Clock.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace brisnel;

namespace {

std::vector<int> draws(PseudoRandom& random, int n, int count) {
    std::vector<int> drawn;
    for (int i = 0; i < count; ++i)
        drawn.push_back(random.nextInt(n));
    return drawn;
}

} // namespace

TEST(PseudoRandom, DrawsTheSameNumbersFromTheSameSeed) {
    PseudoRandom random;
    random.setSeed(0, 0);
    EXPECT_EQ(draws(random, 100, 8), (std::vector{60, 48, 29, 47, 15, 53, 91, 61}));
    EXPECT_EQ(random.state(), 0x1DF425034D55u);

    random.setSeed(0, 42);
    EXPECT_EQ(draws(random, 6, 10), (std::vector{2, 3, 0, 2, 0, 1, 5, 2, 1, 5}));
    // Without a new seed these six go on from the state that the ten draws above have left.
    EXPECT_EQ(draws(random, 8, 6), (std::vector{7, 3, 2, 3, 2, 5}));

    const std::uint64_t former = random.state();
    // A bound of 1 leaves no choice, yet the draw must still move the state on.
    EXPECT_EQ(random.nextInt(1), 0);
    EXPECT_NE(random.state(), former);
    EXPECT_THROW(random.nextInt(0), platform::Error);
}

TEST(PseudoRandom, IsSeededFromTheClockButNeverTwiceAlike) {
    PseudoRandom random(1'700'000'000'000, 0x8C49D501);
    EXPECT_EQ(random.state(), 0x91FA886C28AFu);
    EXPECT_EQ(draws(random, 100, 3), (std::vector{79, 20, 49}));

    const platform::SteppedClock clock;
    const platform::Clock::Replacement replacement(clock);
    EXPECT_NE(PseudoRandom().state(), PseudoRandom().state());
}

TEST(RandomNumberGeneratorUtil, StaysInItsRanges) {
    std::vector<int> count(7);
    for (int i = 0; i < 1000; ++i) {
        ++count.at(RandomNumberGeneratorUtil::getRandomIntInRange(1, 6));
        EXPECT_LT(RandomNumberGeneratorUtil::getRandom(), 1);
    }
    EXPECT_EQ(count[0], 0);
    // Six equal chances in 1000 draws give about 167 each, so 100 leaves room for luck.
    EXPECT_GT(*std::min_element(count.begin() + 1, count.end()), 100);
    EXPECT_EQ(RandomNumberGeneratorUtil::getRandomIntInRange(5, 5), 5);
    EXPECT_THROW(RandomNumberGeneratorUtil::getRandomIntInRange(5, 4), platform::Error);
    // Each end fits an int, but the range holds 4,000,000,001 values, which is more than an int
    // can count.
    EXPECT_THROW(RandomNumberGeneratorUtil::getRandomIntInRange(-2'000'000'000, 2'000'000'000), platform::Error);
}

TEST(RandomNumberGeneratorUtil, DrawsByWeight) {
    struct Card : WeightedObject {
        std::uint32_t weight() const override { return 3; }
    };
    const std::vector<std::uint32_t> weights{0, 5, 0, 15};
    const std::vector<std::shared_ptr<Card>> cards{nullptr, std::make_shared<Card>(), nullptr};
    const WeightedDraw draw(weights);
    std::vector<int> whole(4), real(4);
    for (int i = 0; i < 4000; ++i) {
        ++whole[RandomNumberGeneratorUtil::getRandomIndexWithUintWeight(weights)];
        ++real[draw.next()];
        EXPECT_EQ(RandomNumberGeneratorUtil::getRandomIndexWithWeightedObject(cards), 1u);
    }
    for (const std::vector<int>& count : {whole, real}) {
        EXPECT_EQ(count[0] + count[2], 0);
        // Index 1 has 5 of the total weight of 20, so a quarter of 4000 draws; index 3 gets the
        // rest.
        EXPECT_NEAR(count[1], 1000, 150);
    }
    // The sum, 2,147,483,649, would fit 32 unsigned bits but is beyond a signed int.
    EXPECT_THROW(RandomNumberGeneratorUtil::getRandomIndexWithUintWeight(std::vector<std::uint32_t>{0x80000000, 1}),
                 platform::Error);
    EXPECT_THROW(WeightedDraw(std::vector<std::uint32_t>{0, 0}).next(), platform::Error);
}
