#pragma once

#include "proto/PlayerStats.h"
#include "proto/SaveChange.h"

// What the kinds of change do to a player: on the server, and in a game that has yet to bring them there.

namespace proto {

/// What an account has reached and owns.
struct PlayerState {
    /// In hundredths.
    int64 coins = 0;
    int64 diamonds = 0;
    /// Its saveRevision is the one that the next save builds on.
    PlayerStats stats;
};

/// Whether it is known here what a change of that kind does. Only a game that is newer reports others.
bool isUnderstood(const Change& change);

/// Leaves nothing in a change that no honest device reports: no bet beyond what the player can place, and no time of
/// anything that has happened which is yet to come. Whatever reads changes does so after it.
void makeSound(Change& change, int64 topBet, int64 now);

/// Pays what a change brings, and takes what it costs.
void credit(PlayerState& player, const Awards& payment);

/// Changes the player as the client reports. Throws an Error for what is no sound change.
void apply(const Change& change, PlayerState& player);

} // namespace proto
