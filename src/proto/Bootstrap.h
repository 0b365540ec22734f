#pragma once

#include "proto/runtime/Message.h"

// What the game server tells a client first of all: where things are, how often to save, and what is switched off.

namespace proto {

/// When the client sends its saved changes. 0 turns a trigger off.
struct SaveIntervalConfig : Message<SaveIntervalConfig> {
    OPTIONAL(uint32, secondsBetweenSavesInterval, 1);
    OPTIONAL(uint32, transactionsBetweenSavesInterval, 2);
};

struct AssetConfig : Message<AssetConfig> {
    /// Where the asset packs are downloaded from.
    OPTIONAL(string, clientAssetBaseUrl, 1);
    /// Where the pictures of posts are, in the folder "images".
    OPTIONAL(string, serverAssetBaseUrl, 2);
};

struct ConfigSettings : Message<ConfigSettings> {
    /// Goes right before the path of a named configuration, so it ends in a slash.
    OPTIONAL(string, configBaseUrl, 3);
    OPTIONAL(string, fennicUrl, 4);
};

/// Features that the server can switch off; true means on.
struct KillSwitchConfig : Message<KillSwitchConfig> {
    OPTIONAL(bool, orxAuthEnabled, 1);
    OPTIONAL(bool, collectiblesEnabled, 2);
    OPTIONAL(bool, googleGamesBrowserLoginEnabled, 3);
    OPTIONAL(bool, tournamentsEnabled, 4);
    OPTIONAL(bool, playhavenEnabled, 5);
    OPTIONAL(bool, questsEnabled, 6);
};

/// How each zone of ads runs: "test", "live" or "disabled", which nothing and an empty text also mean.
struct BurstlyBootConfig : Message<BurstlyBootConfig> {
    OPTIONAL(string, pelsqZoneSetup, 1);
    OPTIONAL(string, lobbyIntZoneSetup, 2);
    OPTIONAL(string, postSlotIntZoneSetup, 3);
    OPTIONAL(string, postBonusIntZoneSetup, 4);
};

/// The least times between refreshes, in seconds, and the spins after which there is one.
struct TournamentsBootConfig : Message<TournamentsBootConfig> {
    OPTIONAL(uint32, autoFullRefreshMinInterval, 1, 60);
    OPTIONAL(uint32, autoSlotOnlyRefreshMinInterval, 2, 30);
    OPTIONAL(uint32, autoHistoryRefreshMinInterval, 3, 300);
    OPTIONAL(uint32, spinCountRefreshThreshold, 4, 5);
};

struct BootStrapConfig : Message<BootStrapConfig> {
    OPTIONAL(SaveIntervalConfig, saveIntervalConfig, 1);
    OPTIONAL(AssetConfig, assetConfig, 2);
    OPTIONAL(ConfigSettings, configSettings, 3);
    OPTIONAL(KillSwitchConfig, killSwitchConfig, 4);
    OPTIONAL(BurstlyBootConfig, burstlyBootConfig, 5);
    OPTIONAL(TournamentsBootConfig, tournamentsBootConfig, 6);
};

struct DebugConfig : Message<DebugConfig> {
    REPEATED(string, assetBuckets, 1);
};

} // namespace proto
