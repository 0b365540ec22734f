#pragma once

#include "proto/MachineMode.h"

// The games in which the player picks hidden prizes: pick-a-prize and raining money.

namespace proto {

/// A way in which the prizes of a level may be set out.
struct PickerSelectionDescription : Message<PickerSelectionDescription> {
    REQUIRED(uint32, weight, 1);
    REPEATED(AwardDescription, awards, 2);
    OPTIONAL(AwardDescription, fallbackAward, 3);
};

struct PickerLevelDescription : Message<PickerLevelDescription> {
    /// How many awards each of the pickers has.
    REQUIRED(uint32, numChoices, 1);
    REPEATED(PickerSelectionDescription, pickers, 2);
};

/// The rules of a picker game. What its limits mean stands at those of the PickerModel, which has them when they are
/// absent here.
struct PickerConfig : Message<PickerConfig> {
    struct Cost : Message<Cost> {
        /// "diamonds" or "coins".
        REQUIRED(string, costType, 1);
        /// Coins in hundredths.
        REQUIRED(uint32, delta, 2);
    };

    REQUIRED(string, id, 1);
    /// Whether every prize leads on to the next level.
    REQUIRED(bool, autoAdvance, 2);
    /// The awards that are none, but may end the game; and those that only lead on to the next level.
    REPEATED(string, whammyIds, 3);
    REPEATED(string, advanceIds, 4);
    /// For each bet level, by how much the awards below are worth more.
    REPEATED(float, betMultipliers, 5);
    REPEATED(string, betMultiplierAwards, 6);
    /// Of playing a level again. Every game needs it, also one that never asks for it.
    OPTIONAL(Cost, retryCost, 7);
    OPTIONAL(uint32, matchesRequired, 8);
    OPTIONAL(int32, matchesAllowed, 9);
    OPTIONAL(uint32, whammysAllowed, 10);
    OPTIONAL(int32, picksAvailable, 11);
    OPTIONAL(int32, retriesAllowed, 12);
    REPEATED(PickerLevelDescription, pickerLevels, 20);
};

/// What a prize up to a certain size sounds like.
struct ThresholdAwardAction : Message<ThresholdAwardAction> {
    /// "sfx" is a sound; others are not known.
    OPTIONAL(string, actionType, 1);
    OPTIONAL(string, assetName, 2);
};

struct Threshold : Message<Threshold> {
    OPTIONAL(string, id, 1);
    /// The largest prize that it is for.
    OPTIONAL(uint32, delta, 2);
    REPEATED(ThresholdAwardAction, awardAction, 3);
};

struct PickerModeUIConfig : Message<PickerModeUIConfig> {
    OPTIONAL(string, modeName, 1);
    /// The last one that a prize fits into counts, so the highest comes first.
    REPEATED(Threshold, awardThreshold, 2);
};

/// How the prizes of pick-a-prize sound, for each of its modes.
struct PickerUIConfig : Message<PickerUIConfig> {
    REPEATED(PickerModeUIConfig, mode, 1);
};

/// What a mystery box of raining money can show.
struct RainMoneyMysteryBoxRevealConfig : Message<RainMoneyMysteryBoxRevealConfig> {
    enum RainMoneyMysteryBoxCategory : int32 { UNKNOWN = 0, HOLDING = 1, FIGURE = 2, COINS = 3, DIAMONDS = 4 };

    REQUIRED(string, library, 1);
    REQUIRED(string, name, 2);
    REQUIRED(string, pack, 3);
    REQUIRED(string, awardType, 4);
    REQUIRED(RainMoneyMysteryBoxCategory, category, 5);
};

} // namespace proto
