/*
 * Checks that rewardAt turns rewards counted in topBets into plain coins or xp, by the catalogue
 * and the player's level, and leaves other rewards as they are.
 */
#include "proto/Reward.h"

#include <gtest/gtest.h>

namespace proto {

TEST(Reward, KeepsItsWorthAtEveryLevel) {
    // Level 100 is the last, where xp is given as coins.
    const BrisnelConfig catalogue{.xpLevels = {{.level = 1}, {.level = 100}},
                                  .topBets = {{.level = 1, .coins = 4000}, {.level = 5, .coins = 10'000'000}}};
    struct Case {
        uint32 level;
        Award reward, given;
    };
    // Level 4 still has the bet of level 1, and 0.26 * 4000 = 1040 is given as 1000.
    for (const auto& [level, reward, given] : {
             Case{1, {.name = "coins", .value = "1.5 topBets"}, coins(6000)},
             {4, {.name = "coins", .value = "0.26 topBets"}, coins(1000)},
             {100, {.name = "coins", .value = "8400 topBets"}, coins(84'000'000'000)},
             {5, {.name = "xp", .value = "10 topBets"}, xp(100'000)},
             // There is nothing left to gather it for.
             {100, {.name = "xp", .value = "10 topBets"}, coins(5'000'000)},
             {5, coins(250), coins(250)},
             {5, {.name = "collectible_pack", .value = "s1g1m1"}, {.name = "collectible_pack", .value = "s1g1m1"}},
         })
        EXPECT_EQ(rewardAt(catalogue, level, reward), given) << reward.value << " at level " << level;
}

} // namespace proto
