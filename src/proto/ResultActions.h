#pragma once

#include "proto/runtime/Message.h"

// How a machine mode presents its spins.

namespace proto {

struct ResultActionPropertyValue : Message<ResultActionPropertyValue> {
    REQUIRED(string, name, 1);
    REQUIRED(string, value, 2);
};

/// Something that is shown, heard or done.
struct ResultAction : Message<ResultAction> {
    /// The class of the action.
    REQUIRED(string, name, 1);
    /// In seconds.
    OPTIONAL(float, duration, 2, 0);
    /// What the action reads. Of several with one name, the first counts.
    REPEATED(ResultActionPropertyValue, properties, 3);
};

/// The spin must have paid that award. Thresholds count when they are present; amounts are multiples of the bet.
struct CategoryRequirement : Message<CategoryRequirement> {
    REQUIRED(string, awardId, 1);
    /// Of the player's experience.
    OPTIONAL(uint32, level, 2, 1);
    /// For the largest award in a single win.
    OPTIONAL(uint32, patternDelta, 3, 0);
    /// For the sum over all wins.
    OPTIONAL(uint32, totalDelta, 4, 0);
};

struct CategorizedResultActions : Message<CategorizedResultActions> {
    REQUIRED(string, category, 1);
    /// Of the categories whose requirements are met, the highest is taken; the first of several.
    OPTIONAL(uint32, priority, 2, 0);
    REPEATED(CategoryRequirement, requirements, 3);
    REPEATED(ResultAction, prePatternActions, 4);
    /// Once for each win that is shown.
    REPEATED(ResultAction, patternActions, 5);
    REPEATED(ResultAction, postPatternActions, 6);
};

struct TriggerActions : Message<TriggerActions> {
    /// "resolve_1" when the first reel lands, "resolve" when all have stopped, "stop" when the player stops them.
    REQUIRED(string, trigger, 1);
    REPEATED(CategorizedResultActions, categories, 2);
};

struct ResultActions : Message<ResultActions> {
    OPTIONAL(float, idleMinTriggerTime, 2, 1);
    OPTIONAL(float, idleMaxTriggerTime, 3, 2);
    REPEATED(TriggerActions, triggerActions, 4);
};

} // namespace proto
