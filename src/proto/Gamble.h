#pragma once

#include "proto/Award.h"

// The game in which the player gambles a win, round by round.

namespace proto {

/// The number from 0 to 99 that was drawn for a chest.
struct GamblePick : Message<GamblePick> {
    /// A chest that doubles the win, and one that quadruples it.
    enum GambleType : int32 { PICK_2 = 1, PICK_4 = 2 };

    REQUIRED(uint32, val, 1);
    REQUIRED(GambleType, type, 2);
};

/// The chances of one round, in percent.
struct RoundConfig : Message<RoundConfig> {
    REQUIRED(uint32, pick2, 1);
    REQUIRED(uint32, pick4, 2);
};

/// The rounds that can be played when the win makes up this many percent of the player's coins: more than `min`, and up
/// to `max`.
struct BucketConfig : Message<BucketConfig> {
    REQUIRED(string, name, 1);
    REQUIRED(uint32, min, 2);
    REQUIRED(uint32, max, 3);
    REPEATED(RoundConfig, rounds, 4);
};

/// The first bucket that fits counts.
struct GambleConfig : Message<GambleConfig> {
    REPEATED(BucketConfig, buckets, 1);
};

/// What a round has changed.
struct GambleResult : Message<GambleResult> {
    REPEATED(GamblePick, picks, 1);
    REQUIRED(Award, award, 2);
};

} // namespace proto
