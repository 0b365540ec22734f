/*
 * Writes the player's experience into two texts and returns the share of the level reached.
 */
#include "brisnel/ui/LevelProgress.h"

#include "platform/core/Value.h"

#include <algorithm>

namespace brisnel {

double showLevelProgress(const XPModel& xp, std::uint32_t xpToNextLevel, TextView& amount, TextView& nextLevel) {
    // In full, since each spin adds to it.
    amount.textElement().setTextWithInt(static_cast<std::int64_t>(xp.points()));
    const auto needed = record({{"amount", xpToNextLevel}});
    if (xp.levelMaxedOut())
        nextLevel.textElement().setTextWithParameters(xp.xpMaxedOut() ? "max_xp" : "max_level", needed);
    else
        nextLevel.textElement().setTextParameters(needed);
    // 300 points of 1200 give 0.25. A need of 0 counts as full, which also avoids dividing by it.
    return xpToNextLevel > 0 ? std::min(xp.points() / xpToNextLevel, 1.0) : 1;
}

} // namespace brisnel
