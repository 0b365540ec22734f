#pragma once

#include "proto/Picker.h"

// How the raining-money game of a slot looks and moves. What there is to win stands in its PickerConfig.

namespace proto {

struct RainMoneyMrQuandrelConfig : Message<RainMoneyMrQuandrelConfig> {
    /// The mascot's symbol.
    REQUIRED(string, library, 1);
    REQUIRED(string, name, 2);
    REQUIRED(string, pack, 3);
    /// In layout units a second.
    REQUIRED(uint32, moveSpeed, 4);
    /// How far the mascot gets with half a step. It runs when a cloud is farther away.
    REQUIRED(uint32, sideStepDistance, 5);
};

/// All times are in seconds.
struct RainingMoneyBonusViewConfig : Message<RainingMoneyBonusViewConfig> {
    REQUIRED(RainMoneyMrQuandrelConfig, mrQuandrelConfig, 1);
    /// The clouds do without it, and without the times of mystery boxes below.
    REPEATED(RainMoneyMysteryBoxRevealConfig, mysteryBoxRevealConfigs, 2);
    /// How long the panels stay that announce the next round, the end, and what was won.
    REQUIRED(float, nextRoundDisplayDuration, 3);
    REQUIRED(float, pickerCompleteDuration, 4);
    REQUIRED(float, mysteryBoxRevealDelay, 5);
    REQUIRED(float, mysteryBoxRevealInterval, 6);
    REQUIRED(float, mysteryBoxAnimateDelay, 7);
    REQUIRED(float, mysteryBoxAnimateInterval, 8);
    REQUIRED(float, resultsPanelDismissDelay, 9);
    /// From the end of what the clouds have shown until the game goes on.
    REQUIRED(float, pickerAnimationEndPadding, 10);
};

} // namespace proto
