#pragma once

#include "proto/runtime/Message.h"

namespace proto {

/// Where the game asks players to go: to its pages in social networks and in the stores.
struct ViralConfig : Message<ViralConfig> {
    enum Network : int32 { FACEBOOK = 0 };
    enum Region : int32 { US = 0, ROW = 1 };
    enum AppStoreType : int32 { OMBRIXMOBILE = 0, IOS = 1, GOOGLE = 2, KINDLE = 3 };

    struct FanPageConfig : Message<FanPageConfig> {
        OPTIONAL(Network, network, 1);
        OPTIONAL(Region, region, 2);
        OPTIONAL(string, pageId, 3);
    };
    struct AppStoreConfig : Message<AppStoreConfig> {
        OPTIONAL(AppStoreType, type, 1);
        OPTIONAL(Region, region, 2);
        OPTIONAL(string, url, 3);
        /// Where a new version is, if that is another page.
        OPTIONAL(string, updateUrl, 4);
    };

    REPEATED(FanPageConfig, fanPages, 1);
    REPEATED(AppStoreConfig, appStores, 2);
    /// In milliseconds.
    OPTIONAL(uint64, likeReminderDuration, 3);
    OPTIONAL(uint64, rateReminderDuration, 4);
    /// The machine that brings the question whether the player likes the game.
    OPTIONAL(string, slotOfInterest, 5);
};

/// When the player was last asked, on this device. Times are in milliseconds since the epoch by its own clock.
struct ViralSettings : Message<ViralSettings> {
    struct FanPageSettings : Message<FanPageSettings> {
        OPTIONAL(ViralConfig::Network, network, 1);
        OPTIONAL(ViralConfig::Region, region, 2);
        OPTIONAL(uint64, reminderTimestamp, 3);
    };
    struct AppStoreSettings : Message<AppStoreSettings> {
        OPTIONAL(ViralConfig::AppStoreType, type, 1);
        OPTIONAL(ViralConfig::Region, region, 2);
        OPTIONAL(string, app_version, 3);
        OPTIONAL(uint64, reminderTimestamp, 4);
    };

    REPEATED(FanPageSettings, fanPages, 1);
    REPEATED(AppStoreSettings, appStores, 2);
};

} // namespace proto
