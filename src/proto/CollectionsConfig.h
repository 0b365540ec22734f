#pragma once

#include "proto/Award.h"

// The bonus that a suite gives every so many minutes. Only its minor part is played.

namespace proto {

/// What the timed bonus pays, and what it costs to have it at once, from a player's level on.
struct CollectLevelConfig : Message<CollectLevelConfig> {
    REQUIRED(uint32, level, 1);
    /// In hundredths of a coin, whatever its name.
    REQUIRED(Award, award, 2);
    /// In diamonds. 0 leaves the price to the levels before.
    OPTIONAL(uint32, levelHurryUpCost, 3, 3);
};

struct MinorCollectConfig : Message<MinorCollectConfig> {
    /// In minutes.
    REQUIRED(uint32, harvestDuration, 1);
    REPEATED(CollectLevelConfig, levelConfig, 2);
    /// In diamonds, where no level has a price.
    OPTIONAL(uint32, hurryUpCost, 3);
};

struct MajorCollectConfig : Message<MajorCollectConfig> {
    REQUIRED(uint32, awardConfigurationPeriod, 1);
    REQUIRED(uint32, harvestsPerPeriod, 2);
    REQUIRED(Award, baseAward, 3);
};

struct JackpotCollectConfig : Message<JackpotCollectConfig> {
    REQUIRED(Award, jackpot, 1);
};

struct HoldingUpgradeConfig : Message<HoldingUpgradeConfig> {
    OPTIONAL(uint32, harvestDuration, 1);
    OPTIONAL(Award, award, 2);
    REPEATED(Award, upgradeCost, 3);
};

struct HoldingConfig : Message<HoldingConfig> {
    enum HoldingGroup : int32 {
        GROUP_0 = 0,
        GROUP_1 = 1,
        GROUP_2 = 2,
        GROUP_3 = 3,
        GROUP_4 = 4,
        GROUP_5 = 5,
        GROUP_6 = 6,
        GROUP_7 = 7,
        GROUP_8 = 8,
        GROUP_9 = 9,
        GROUP_10 = 10,
        GROUP_11 = 11,
        GROUP_100 = 100
    };

    REQUIRED(string, id, 1);
    REQUIRED(HoldingGroup, group, 2);
    REPEATED(HoldingUpgradeConfig, levels, 3);
    OPTIONAL(bool, ownable, 4);
};

struct CollectionsConfig : Message<CollectionsConfig> {
    REPEATED(HoldingConfig, holdings, 1);
    OPTIONAL(MinorCollectConfig, minorConfig, 2);
    OPTIONAL(MajorCollectConfig, majorConfig, 3);
    OPTIONAL(JackpotCollectConfig, jackpotConfig, 4);
};

} // namespace proto
