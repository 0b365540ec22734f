#pragma once

#include "proto/Award.h"
#include "proto/BrisnelConfig.h"
#include "proto/MachineMode.h"
#include "proto/PlayerStats.h"

// Every reward is worth a number of top bets: the highest that the player's level has opened. A configuration has it
// so, as "10 topBets", and the game, the server and the tools all work out by these functions what it comes to.

namespace proto {

/// In hundredths of a coin.
int64 topBetAt(const BrisnelConfig& catalogue, uint32 level);

/// The highest level, and the points that can be gathered there; what is absent has no end. Nobody gets beyond that,
/// neither in the game nor on the server, so that a new level begins where the last one has ended.
XP highestXP(const BrisnelConfig& catalogue);

/// How many top bets a reward of that value is worth; none when it is described otherwise.
std::optional<double> topBetsIn(std::string_view value);

/// The reward as a player of that level gets it. One of experience brings as much as if its top bets were played; who
/// has reached the highest level gets coins instead.
Award rewardAt(const BrisnelConfig& catalogue, uint32 level, const Award& reward);
/// The same for one of coins that is described by a whole number: so many "topBets", or hundredths.
Award rewardAt(const BrisnelConfig& catalogue, uint32 level, const AwardDescription& coins);

} // namespace proto
