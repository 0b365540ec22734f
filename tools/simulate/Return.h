#pragma once

#include "simulate/Simulation.h"

namespace simulator {

/// The shares of the bets that a machine gives back in the long run.
struct Return {
    double baseGame = 0;
    double freeSpins = 0;
    double bonusGames = 0;

    double sum() const { return baseGame + freeSpins + bonusGames; }
};

/// Counts all ways in which the reels can stop. Of the bonus games it has to be told what they have won, in bets.
Return computeReturn(const Models& models, const Distribution& bonusGameWin, int threads);

/// The most that a single spin of a mode can win, in bets.
double computeLargestWin(const std::shared_ptr<const proto::MachineModeDescription>& mode, int threads);

} // namespace simulator
