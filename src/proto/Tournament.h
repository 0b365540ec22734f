#pragma once

#include "proto/Award.h"

#include <algorithm>

// The tournaments in which players compete on slot machines.

namespace proto {

/// A player's row in a leaderboard.
struct PlayerEntry : Message<PlayerEntry> {
    OPTIONAL(string, id, 1);
    OPTIONAL(uint64, score, 2);
    /// At Facebook.
    OPTIONAL(string, externalId, 3);
    OPTIONAL(uint32, rank, 4);
    OPTIONAL(uint64, coinsRisked, 5);
    OPTIONAL(uint32, userLevel, 6);
};

struct Leaderboard : Message<Leaderboard> {
    /// Not necessarily all of them, so ranks can be missing in between.
    REPEATED(PlayerEntry, playerEntries, 1);
};

/// What those get whose ranks are between these two.
struct Prize : Message<Prize> {
    OPTIONAL(Award, award, 1);
    OPTIONAL(uint32, minRank, 2);
    OPTIONAL(uint32, maxRank, 3);
};

struct PrizeTable : Message<PrizeTable> {
    /// In hundredths of a coin.
    OPTIONAL(uint64, cumulativePrizeTotal, 1);
    /// From the best rank on.
    REPEATED(Prize, prizes, 2);
    OPTIONAL(uint64, cumulativeCoinsBet, 3);

    /// None for a rank that wins nothing.
    const Award* prizeOf(std::uint32_t rank) const {
        const auto found = std::ranges::find_if(
            prizes, [rank](const Prize& prize) { return rank >= prize.minRank && rank <= prize.maxRank; });
        return found == prizes.end() ? nullptr : &*found->award;
    }
};

struct LevelConfig : Message<LevelConfig> {
    OPTIONAL(uint32, minLevel, 1);
    OPTIONAL(uint32, maxLevel, 2);
};

/// One that is on, or will be. Times are in milliseconds since the epoch.
struct Tournament : Message<Tournament> {
    OPTIONAL(string, id, 1);
    /// The id of a text.
    OPTIONAL(string, name, 2);
    OPTIONAL(uint64, startTime, 3);
    OPTIONAL(uint64, endTime, 4);
    OPTIONAL(uint32, noOfParticipants, 5);
    /// The machines whose spins count.
    REPEATED(string, participatingSlots, 6);
    OPTIONAL(Leaderboard, leaderboard, 7);
    OPTIONAL(PrizeTable, prizeTable, 8);
    OPTIONAL(LevelConfig, levelConfig, 9);
    /// Those of more weight are listed first.
    OPTIONAL(uint32, weight, 10);
    /// Below it a player has no rank.
    OPTIONAL(uint64, minimumScoreToWin, 11);
    /// How much a player wins for a point, in hundredths of a coin.
    OPTIONAL(uint32, scoreDivisor, 12, 20);
};

struct Tournaments : Message<Tournaments> {
    REPEATED(Tournament, tournaments, 1);
};

/// A tournament that the player took part in, and the prize.
struct FinishedTournament : Message<FinishedTournament> {
    OPTIONAL(string, id, 1);
    OPTIONAL(string, name, 2);
    /// In milliseconds since the epoch.
    OPTIONAL(uint64, endTime, 3);
    OPTIONAL(PlayerEntry, playerEntry, 4);
    OPTIONAL(Award, award, 5);
    OPTIONAL(bool, claimed, 6);
};

} // namespace proto
