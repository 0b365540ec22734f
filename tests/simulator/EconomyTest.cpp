#include "simulate/Economy.h"

#include <gtest/gtest.h>

using namespace simulator;

TEST(Economy, LeadsOnAndGivesBackWhatTheMachinesKeep) {
    constexpr std::size_t spins = 50'000;
    constexpr std::uint64_t seed = 1;
    constexpr double secondsToSecondMachine = 600;
    constexpr Habits habits;
    const Economy economy = Economy::load(CONTENT_FOLDER "/downloads/config", spins, seed);
    const std::vector<Stage> road = playRoads(economy, habits, 20, seed);

    const std::uint32_t secondMachine = economy.machines.at(1).unlockLevel;
    double seconds = 0, bets = 0, rewards = 0;
    for (const Stage& stage : road) {
        if (stage.level < secondMachine)
            seconds += stage.spins / static_cast<double>(stage.wallets.size()) * habits.secondsPerSpin;
        bets += stage.bets;
        rewards += stage.rewards;
        EXPECT_GT(stage.rewards, 0) << "Level " << stage.level + 1 << " brings nothing";
    }
    EXPECT_LT(seconds, secondsToSecondMachine);
    // The machines keep 5 %.
    EXPECT_GT(rewards / bets, 0.035);
    EXPECT_LT(rewards / bets, 0.05);
}
