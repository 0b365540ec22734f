#include "simulate/Economy.h"

#include "brisnel/quests/QuestCoins.h"
#include "brisnel/slots/evaluator/MachineModeRules.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace simulator;

namespace {

constexpr std::uint64_t seed = 1;

const Economy& sampleEconomy() {
    constexpr std::size_t spins = 200'000;
    static const Economy economy = Economy::load(CONTENT_FOLDER "/downloads/config", spins, seed);
    return economy;
}

double meanLevel(const Day& day) {
    double sum = 0;
    for (const double level : day.levels)
        sum += level;
    return sum / static_cast<double>(day.levels.size());
}

} // namespace

TEST(Economy, LastsForThoseWhoKeepFiftyBetsInHand) {
    const Lives lives = live(sampleEconomy(), Habits{}, 100, 60, seed);
    for (const Day& day : lives.days)
        EXPECT_EQ(day.numRanOut, 0);
    EXPECT_NEAR(meanLevel(lives.days[6]), 29, 3);
    EXPECT_NEAR(meanLevel(lives.days[13]), 39, 3);
    EXPECT_GT(meanLevel(lives.days[29]), 45);

    for (const char* gift : {"levels", "lucky packs", "quests", "sets", "timed bonus", "tournaments"})
        EXPECT_TRUE(lives.income.contains(gift)) << gift;
    double income = 0;
    for (const auto& [source, earned] : lives.income)
        income += earned.coins;
    // Wallets have to grow with the bets, but not without end.
    EXPECT_GT(income / lives.bets, 1);
    EXPECT_LT(income / lives.bets, 1.05);
}

TEST(Economy, GivesEachLevelSomethingToGoOnWith) {
    const Economy& economy = sampleEconomy();
    const proto::MachineModeDescription& mode = *economy.machines.front().mode;
    std::int64_t topBet = 0;
    for (const proto::XPLevelConfig& level : economy.catalogue->xpLevels) {
        for (std::uint32_t step = 0; step < mode.betMultipliers.size(); ++step)
            if (mode.betMultipliers[step].level <= level.level)
                topBet = std::max(topBet, brisnel::getBetAmountAtLevel(mode, step));
        const auto bets = static_cast<double>(topBet);
        EXPECT_EQ(brisnel::questCoins({"coins", "0", 1}, level.level, *economy.catalogue), bets);
        EXPECT_GE(economy.timedBonus->queryMinorBonus(level.level), 8 * bets) << "at level " << level.level;
        if (level.level > 1) {
            EXPECT_GE(*level.coinsToAward, 10 * bets) << "at level " << level.level;
        }
    }
}
