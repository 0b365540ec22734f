#pragma once

#include "proto/runtime/Message.h"

// How the reels of a machine mode move, and how its win lines are drawn.

namespace proto {

/// How one reel moves. The entry "default" completes all others.
///
/// Speeds are those of the reel's display states: 1 plays them as they were drawn. Times are seconds, and distances
/// count symbols. What begins with "auto" takes the place of the same without it while auto-spin is on.
struct ReelConfig : Message<ReelConfig> {
    /// That of the reel in the math model.
    REQUIRED(string, id, 1);
    OPTIONAL(uint32, symbolWidth, 2);
    OPTIONAL(uint32, symbolHeight, 3);
    OPTIONAL(float, spinUpTime, 4);
    /// From the end of the spin-up until the reel is to stop.
    OPTIONAL(float, spinTime, 5);
    OPTIONAL(float, prewindSpeed, 6);
    OPTIONAL(float, initSpeed, 7);
    OPTIONAL(float, maxSpeed, 8);
    OPTIONAL(float, exitSpeed, 9);
    OPTIONAL(float, bounceSpeed, 10);
    /// How far from its stop the reel begins to slow down.
    OPTIONAL(uint32, startSpindownFrom, 11);
    /// Symbols that are shown before the first window.
    OPTIONAL(uint32, numLeadingSymbols, 12);
    /// Those that lie over the others, the highest first.
    REPEATED(string, tallSymbols, 13);
    OPTIONAL(float, delaySpin, 14);
    /// 1 is down, and the largest number, which is -1 with a sign, up.
    OPTIONAL(uint32, spinDirection, 15);
    /// The same as startSpindownFrom, when the player stops the reel.
    OPTIONAL(uint32, startSlamStopFrom, 16);
    OPTIONAL(float, spinDownTime, 17);
    OPTIONAL(float, autoPrewindSpeed, 18);
    OPTIONAL(float, autoInitSpeed, 19);
    OPTIONAL(float, autoMaxSpeed, 20);
    OPTIONAL(float, autoExitSpeed, 21);
    OPTIONAL(float, autoBounceSpeed, 22);
    OPTIONAL(float, autoSpinTime, 23);
    OPTIONAL(float, autoSpinUpTime, 24);
    OPTIONAL(float, autoSpinDownTime, 25);
    OPTIONAL(uint32, autoSpinDownFrom, 26);
    /// How much longer a reel turns that can still bring what is missing.
    OPTIONAL(float, anticipationTimeAdded, 27);
    OPTIONAL(uint32, anticipationSpinDownStart, 28);
    OPTIONAL(bool, showPrewind, 29);
    OPTIONAL(bool, showBounce, 30);
};

/// Where the line of a pattern begins before its first window, and ends behind its last one. The entry "default"
/// completes all others.
struct PatternConfig : Message<PatternConfig> {
    REQUIRED(string, id, 1);
    OPTIONAL(int32, leadOffsetX, 2);
    OPTIONAL(int32, leadOffsetY, 3);
    OPTIONAL(int32, trailOffsetX, 4);
    OPTIONAL(int32, trailOffsetY, 5);
};

struct ReelConfigs : Message<ReelConfigs> {
    REPEATED(ReelConfig, reelConfig, 1);
    REPEATED(PatternConfig, patternConfigs, 2);
    /// How many seconds the spin button is held until auto-spin begins.
    REQUIRED(float, holdTimeAutoTrigger, 3);
    /// The same for another spin while auto-spin is on.
    REQUIRED(float, autoSpinIntervalIdle, 4);
    /// The reels, counted from 1, whose stops begin and end the highlight of an anticipation.
    REQUIRED(uint32, anticipationReelStart, 5);
    REQUIRED(uint32, anticipationReelEnd, 6);
    /// Milliseconds after a spin until the stop button makes way for the spin button.
    REQUIRED(uint32, slamStopTimeout, 7);
};

} // namespace proto
