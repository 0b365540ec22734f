#pragma once

#include "proto/runtime/Message.h"

// The math model of a machine mode: what its reels can show, and what that pays.

namespace proto {

/// An award as it is configured: what it is, and a whole amount.
struct AwardDescription : Message<AwardDescription> {
    enum AwardType : int32 { AWARD, MODE };

    REQUIRED(string, awardId, 1);
    REQUIRED(int32, delta, 2);
    OPTIONAL(AwardType, type, 3);
};

/// One bet step. Its place in the list is the bet level.
struct BetDescription : Message<BetDescription> {
    /// In units of the mode's costToCover.
    REQUIRED(uint32, bet, 1);
    /// The player's experience level from which the step is offered.
    REQUIRED(uint32, level, 2);
    REQUIRED(uint32, xpFromSpin, 3);
    /// Takes the place of the bet for the "xp" that symbols pay.
    REQUIRED(uint32, baseXpFromSymbols, 4);
};

/// A factor that applies from a player's level on.
struct MultiplierDescription : Message<MultiplierDescription> {
    REQUIRED(uint32, multiplier, 1);
    REQUIRED(uint32, level, 2);
};

/// Makes one kind of award grow with the bet and the player's level.
struct MultiplierTableDescription : Message<MultiplierTableDescription> {
    REQUIRED(string, type, 1);
    REPEATED(MultiplierDescription, multipliers, 2);
};

struct FreeSpinUpsellDescription : Message<FreeSpinUpsellDescription> {
    REQUIRED(AwardDescription, cost, 1);
    REQUIRED(uint32, freeSpinsAwarded, 2);
    REQUIRED(uint32, weight, 3);
};

struct FreeSpinModeDescription : Message<FreeSpinModeDescription> {
    REQUIRED(uint32, maxRetriggers, 1);
    REQUIRED(uint32, upsellThreshold, 2);
    REPEATED(FreeSpinUpsellDescription, upsellCosts, 3);
};

/// The first letter of a symbol's id is its kind: s standard, w wild, b bonus, x experience, c collectible.
struct SymbolDescription : Message<SymbolDescription> {
    REQUIRED(string, id, 1);
    /// The symbols that this one stands in for.
    REPEATED(string, substitutions, 2);
    /// How many windows above and below its own it covers when it lands.
    OPTIONAL(uint32, expandingUpRange, 3);
    OPTIONAL(uint32, expandingDownRange, 4);
    /// Each window with this symbol draws one of these factors, for the awards below. Weights count when there are as
    /// many as factors.
    REPEATED(uint32, mysteryWildMultipliers, 5);
    REPEATED(uint32, mysteryWildWeights, 6);
    REPEATED(string, mysteryWildAwards, 7);
};

struct ReelPositionDescription : Message<ReelPositionDescription> {
    REQUIRED(string, symbolId, 1);
    /// How often the reel stops here, among the other positions. At 0 it never does.
    REQUIRED(uint32, weight, 2);
};

struct ReelDescription : Message<ReelDescription> {
    enum PopulationStrategy : int32 { IN_ORDER, RANDOM };

    REQUIRED(string, id, 1);
    /// From the top: "r2w1" is the first window of the second reel.
    REPEATED(string, windowIds, 2);
    REPEATED(ReelPositionDescription, strip, 3);
    OPTIONAL(PopulationStrategy, populationStrategy, 4);
};

/// Windows on which symbols win together, in order. An id that begins with "line" is a pay line.
struct PatternDescription : Message<PatternDescription> {
    REQUIRED(string, id, 1);
    REPEATED(string, windowIds, 2);
};

/// Where a combination is looked for, and how its symbols lie on the windows of a pattern.
struct EvaluationStrategy : Message<EvaluationStrategy> {
    enum Direction : int32 { LEFT_TO_RIGHT, RIGHT_TO_LEFT, DONT_CARE };

    REQUIRED(Direction, dir, 1);
    REPEATED(string, patterns, 2);
};

struct SymbolCombinationDescription : Message<SymbolCombinationDescription> {
    REQUIRED(string, id, 1);
    REPEATED(string, symbols, 2);
    REPEATED(EvaluationStrategy, evaluation, 3);
    REPEATED(AwardDescription, award, 4);
    /// A pattern pays one combination: the first that matches, or a later one of higher priority.
    OPTIONAL(uint32, priority, 5);
    /// Whether the win is shown in turn with the others.
    OPTIONAL(bool, winCycler, 6, true);
};

struct MachineModeDescription : Message<MachineModeDescription> {
    REQUIRED(string, id, 1);
    OPTIONAL(uint32, transactionXP, 8);
    /// What one unit of the bet costs.
    REQUIRED(AwardDescription, costToCover, 7);
    REPEATED(BetDescription, betMultipliers, 2);
    REPEATED(MultiplierTableDescription, betMultiplierAwards, 9);
    REPEATED(SymbolDescription, symbolSet, 3);
    REPEATED(ReelDescription, reels, 4);
    REPEATED(PatternDescription, patterns, 5);
    REPEATED(SymbolCombinationDescription, symbolCombos, 6);
    /// Present in the model of a free-spin mode.
    OPTIONAL(FreeSpinModeDescription, freeSpin, 10);
};

} // namespace proto
