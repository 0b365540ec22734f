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

/// What a round has changed.
struct GambleResult : Message<GambleResult> {
    REPEATED(GamblePick, picks, 1);
    REQUIRED(Award, award, 2);
};

} // namespace proto
