#pragma once

#include "proto/runtime/Message.h"

namespace proto {

/// An achievement of the game, and what the games service calls it.
struct Achievement : Message<Achievement> {
    /// Mostly that of a machine, "_" and what is achieved there.
    REQUIRED(string, id, 1);
    REQUIRED(uint32, incrementalCount, 2);
    /// "Incremental" for one that takes several steps, or "OneOff".
    REQUIRED(string, achievementType, 3);
    /// What counts for several achievements at once, and what analytics call it.
    REQUIRED(string, category, 5);
    /// In builds for the United States, and in all others.
    OPTIONAL(string, googlePlayIdNA, 4);
    OPTIONAL(string, googlePlayIdROW, 6);
};

struct AchievementConfig : Message<AchievementConfig> {
    REPEATED(Achievement, achievements, 1);
};

} // namespace proto
