#pragma once

#include "proto/runtime/Message.h"

// The catalogue of all that can be played. Its ids are the keys of screens, packs, texts and the saved progress.

namespace proto {

/// What a player of a level needs for the next, and got for reaching this one. The table has every level from 1 on.
struct XPLevelConfig : Message<XPLevelConfig> {
    REQUIRED(uint32, level, 1);
    OPTIONAL(uint64, xpToNextLevel, 2);
    /// In hundredths of a coin.
    OPTIONAL(uint64, coinsToAward, 3);
};

/// The highest bet that a player can place from that level on, which rewards are measured by.
struct TopBet : Message<TopBet> {
    REQUIRED(uint32, level, 1);
    /// In hundredths.
    REQUIRED(uint32, coins, 2);
};

/// Something to download. Only the type "pak" is known, an asset pack.
struct Resource : Message<Resource> {
    OPTIONAL(string, name, 1);
    OPTIONAL(string, type, 2);
};

/// The packs of a slot's raining-money game.
struct RainingMoneyConfig : Message<RainingMoneyConfig> {
    REQUIRED(string, id, 1);
    REQUIRED(string, audioPack, 2);
    REQUIRED(string, collectionsPack, 3);
    REQUIRED(string, resourcesPack, 4);
    REQUIRED(string, bonusPanelsPack, 5);
    REQUIRED(string, layoutPack, 6);
};

/// The packs of a slot's pick-a-prize game, and the ways to play it; without any, it has all.
struct ATWPickerConfig : Message<ATWPickerConfig> {
    enum ATWPickerModes : int32 { STANDARD = 0, MATCH = 1, MULTIPLIER = 2, SURVIVAL = 3, REJECT = 4 };

    REQUIRED(string, id, 1);
    REPEATED(ATWPickerModes, modes, 2);
    OPTIONAL(string, audioPack, 3);
    OPTIONAL(string, layoutPack, 4);
    OPTIONAL(string, resourcesPack, 5);
    OPTIONAL(string, avatarPack, 6);
};

/// A slot machine, or the free-spin mode of one.
struct SlotConfig : Message<SlotConfig> {
    REQUIRED(string, id, 1);
    OPTIONAL(uint32, unlockLevel, 2);
    REQUIRED(string, audioPack, 3);
    REQUIRED(string, resourcesPack, 4);
    REQUIRED(string, betcontrolsPack, 5);
    REQUIRED(string, layoutPack, 6);
    /// Of the loading screen, as in "0x2040a0".
    OPTIONAL(string, themeColor, 10);
    OPTIONAL(SlotConfig, freespinSlotConfig, 7);
    OPTIONAL(string, bonusPanelsPack, 8);
    OPTIONAL(RainingMoneyConfig, rainingMoneyConfig, 9);
    OPTIONAL(ATWPickerConfig, atwPickerConfig, 11);
    OPTIONAL(string, freeSpinType, 12);
    OPTIONAL(float, slotXPMultiplier, 13);
};

/// Announces a slot that doesn't exist yet, after the last one of a suite.
struct ComingSoonConfig : Message<ComingSoonConfig> {
    REQUIRED(string, id, 1);
    OPTIONAL(uint32, unlockLevel, 2);
};

/// A lobby with its slots, in the order in which they unlock.
struct SuiteConfig : Message<SuiteConfig> {
    REQUIRED(string, id, 1);
    REQUIRED(string, avatarPack, 4);
    REPEATED(SlotConfig, slots, 2);
    OPTIONAL(ComingSoonConfig, transitionElement, 3);
    /// Packs that every machine of the suite loads.
    REPEATED(string, cachedResources, 5);
    /// What the lobby downloads.
    REPEATED(Resource, dlcResources, 6);
    OPTIONAL(float, suiteXPMultiplier, 7);
};

struct FigureConfig : Message<FigureConfig> {
    REQUIRED(string, id, 1);
    REQUIRED(uint32, unlockLevel, 2);
};

struct BrisnelConfig : Message<BrisnelConfig> {
    REPEATED(XPLevelConfig, xpLevels, 1);
    REPEATED(SuiteConfig, suites, 2);
    REPEATED(FigureConfig, figures, 3);
    /// What every player downloads at the start.
    REPEATED(Resource, globalResourceFiles, 4);
    REPEATED(Resource, suite1ResourceFiles, 5);
    OPTIONAL(float, globalXPMultiplier, 6);
    /// By rising level.
    REPEATED(TopBet, topBets, 7);
};

} // namespace proto
