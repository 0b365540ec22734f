#pragma once

#include "proto/BrisnelConfig.h"
#include "simulate/Simulation.h"

#include <random>

namespace simulator {

/// A machine of the catalogue, by what its spins bring.
struct PlayedMachine {
    std::uint32_t unlockLevel = 1;
    /// What each of many spins has won, in bets.
    std::vector<double> wins;
    /// What stars give in a spin on average, in times the experience that the bet has for them.
    double xpFromStars = 0;
    std::shared_ptr<const proto::MachineModeDescription> mode;
};

/// What there is to win and to reach, without the players.
struct Economy {
    /// Reads the catalogue, what a new player has, and the math models, and spins each machine so often.
    static Economy load(const std::filesystem::path& configurations, std::size_t spins, std::uint64_t seed);

    std::shared_ptr<const proto::BrisnelConfig> catalogue;
    double startCoins = 0;
    std::vector<PlayedMachine> machines;
};

/// A typical player, who goes from one machine to another, and takes the highest bet that the wallet would pay many
/// times.
struct Habits {
    double betsInWallet = 200;
    int spinsOnMachine = 100;
    /// From one spin to the next, with what is celebrated in between.
    double secondsPerSpin = 4;
};

/// The time on one level, summed over all players who have gained the next one. Amounts are in hundredths of a coin.
struct Stage {
    std::uint32_t level = 0;
    double spins = 0;
    double bets = 0;
    double wins = 0;
    /// What came with the level that was gained.
    double rewards = 0;
    /// What each player had at the end of it.
    std::vector<double> wallets;
    /// Those who could bet no more, and had to wait for a gift.
    double numRanOut = 0;
};

/// Has so many players go the whole road, up to the last level.
std::vector<Stage> playRoads(const Economy& economy, const Habits& habits, int players, std::uint64_t seed);

} // namespace simulator
