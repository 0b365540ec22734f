#pragma once

#include "proto/runtime/Message.h"

namespace proto {

/// What the network of advertisements calls a zone of the game.
struct ZoneMap : Message<ZoneMap> {
    OPTIONAL(string, name, 1);
    OPTIONAL(string, zoneId, 2);
};

struct BurstlyConfig : Message<BurstlyConfig> {
    enum Region : int32 { US = 0, ROW = 1 };
    enum AppPlatform : int32 { IOS = 0, ANDROID = 1, AMAZON = 2 };

    OPTIONAL(string, appId, 1);
    OPTIONAL(Region, region, 2);
    OPTIONAL(AppPlatform, platform, 3);
    REPEATED(ZoneMap, zoneMap, 4);
};

struct BurstlyConfigs : Message<BurstlyConfigs> {
    REPEATED(BurstlyConfig, configs, 1);
};

} // namespace proto
