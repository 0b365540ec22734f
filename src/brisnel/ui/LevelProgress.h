#pragma once

#include "brisnel/common/model/XPModel.h"
#include "sorbel/display/view/TextView.h"

namespace brisnel {

/// Tells in two texts how much experience the player has, and how much the next level takes. Answers the share that is
/// there, up to 1.
double showLevelProgress(const XPModel& xp, std::uint32_t xpToNextLevel, TextView& amount, TextView& nextLevel);

} // namespace brisnel
