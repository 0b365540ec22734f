#pragma once

#include "proto/Award.h"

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
