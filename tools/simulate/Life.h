#pragma once

#include "simulate/Economy.h"

namespace simulator {

/// How a player chooses the bet. Each entry to a machine sets the top bet, and whoever can't pay a bet any more goes
/// down to one that he can: that is what the game does for everybody.
enum class Betting {
    leftToGame,
    /// Goes down two steps on each machine, and up one with each win of ten bets.
    raisedWhenWinning,
    /// The highest bet of which the wallet holds fifty.
    fiftyInHand,
    alwaysHighest
};

/// How people play.
struct Habits {
    Betting betting = Betting::leftToGame;
    double minutesADay = 45;
    /// Spread over the day.
    int sessionsADay = 3;
};

/// Where coins and diamonds come from.
enum class Source { machines, luckySpins, levels, timedBonus, luckyPacks, sets, tournaments, quests };
constexpr std::array sourceNames{"machines",    "lucky spins", "levels",      "timed bonus",
                                 "lucky packs", "sets",        "tournaments", "quests"};

struct Income {
    double times = 0;
    /// In top bets of the player at that time.
    double topBets = 0;
    double diamonds = 0;
};

/// What all players have at the end of a day.
struct Day {
    std::vector<double> levels;
    /// In top bets.
    std::vector<double> wallets;
    std::vector<double> diamonds;
    /// The share of the players who couldn't pay any bet, and of those who had no diamonds for the timed bonus either.
    double outOfCoins = 0;
    double outOfDiamonds = 0;
};

/// What became of many players with the same habits.
struct Lives {
    std::vector<Day> days;
    /// In top bets.
    double bets = 0;
    std::array<Income, sourceNames.size()> income;
    /// How often a bet, a win or a gift wasn't whole coins.
    int numFractions = 0;
};

Lives live(const Economy& economy, const Habits& habits, int players, int days, std::uint64_t seed);

/// What that share of the players has at the most.
double quantile(std::vector<double> amounts, double share);

/// What is wrong for those who play 45 minutes a day and leave the bet to the game: too many run out of coins, wallets
/// shrink or grow without end, or coins come in parts.
std::vector<std::string> findFaults(const Lives& lives);

} // namespace simulator
