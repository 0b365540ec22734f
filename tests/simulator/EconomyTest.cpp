#include "proto/SaveChange.h"
#include "simulate/Life.h"

#include <gmock/gmock.h>

using namespace simulator;

namespace {

constexpr std::uint64_t seed = 1;

const Economy& sampleEconomy() {
    constexpr std::size_t spins = 200'000;
    static const Economy economy = Economy::load(CONTENT_FOLDER "/downloads/config", spins, seed);
    return economy;
}

/// An evening of that many players, all alike.
Day evening(double wallet, double outOfCoins) {
    return {.levels = {1}, .wallets = {wallet}, .outOfCoins = outOfCoins};
}

} // namespace

/// A short form of what the tool `economy` plays.
TEST(Economy, HoldsForThoseWhoLeaveTheBetToTheGame) {
    constexpr int players = 150, days = 365;
    const Lives lives = live(sampleEconomy(), Habits{}, players, days, seed);
    EXPECT_THAT(findFaults(lives), testing::IsEmpty());
    for (const auto& [day, level] : {std::pair(7, 27), {14, 35}, {30, 46}, {60, 55}, {180, 76}, {365, 100}})
        EXPECT_NEAR(quantile(lives.days[day - 1].levels, 0.5), level, 0.2 * level) << "on day " << day;
    for (std::size_t source = 0; source < lives.income.size(); ++source)
        EXPECT_GT(lives.income[source].topBets, 0) << sourceNames[source];
}

TEST(Economy, FailsWhenCoinsRunOutOrPileUp) {
    EXPECT_THAT(findFaults({.days = {evening(300, 0.1), evening(4000, 0)}}), testing::IsEmpty());
    for (const Lives& broken : {Lives{.days = {evening(1000, 0.11)}}, Lives{.days = {evening(299, 0)}},
                                Lives{.days = {evening(4001, 0)}}, Lives{.days = {}, .numFractions = 1}})
        EXPECT_THAT(findFaults(broken), testing::SizeIs(1));
}

/// Whoever adds a gift has `Life` give it, too, or names it here with a reason.
TEST(Economy, GivesWhateverPays) {
    using enum proto::Change::ChangeType;
    const std::set given{SPIN,          LEVEL_UP,     FREE_SPIN_BONUS, EXIT_BONUS_MODE,
                         COLLECT_BONUS, COLLECTIBLES, QUEST_AWARD,     TOURNAMENT_WIN_AWARD};
    const std::set left{// Costs something, or gives back on average what is staked.
                        FREE_SPIN_DICE_ROLL_CHANGE, PICKER_BONUS_RETRY, GAMBLE_BONUS,
                        // Comes from outside: once for each account that is connected, and from advertisers.
                        AWARD_USER, BURSTLY_REWARD_CLAIM,
                        // Only developers have it.
                        DEBUG_GIVE_COINS, DEBUG_GIVE_XP, DEBUG_GIVE_PREMIUM_CURRENCY};
    const auto expectKnown = [&](std::string_view name, const auto& details) {
        if constexpr (requires { details->payment(); }) {
            const auto kind = proto::Change::kindOf(*details);
            EXPECT_TRUE(given.contains(kind) || left.contains(kind)) << "What does a player get by " << name;
        }
    };
    const proto::Change none;
    proto::forEachField(expectKnown, none);
}
