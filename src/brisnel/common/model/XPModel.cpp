/*
 * Stores level and points and tells listeners after each change, when the new value can already be
 * read.
 */
#include "brisnel/common/model/XPModel.h"

#include "platform/core/Log.h"

#include <algorithm>

namespace brisnel {

void XPModel::setLevel(std::uint32_t level) {
    levelUpdated.dispatch(std::exchange(_level, level), level);
}

// The cap holds only on the highest level, so the level should be set first.
void XPModel::setPoints(double points) {
    const double valid = XPVerifier::validateXPTotal(points, _points);
    const double before = std::exchange(_points, levelMaxedOut() ? std::min(valid, _maxXP) : valid);
    pointsUpdated.dispatch(before, _points);
}

void XPModel::setMaxXP(double points) {
    // Written this way round, the test also turns away NaN.
    if (!(points >= 0)) {
        logError("Max xp set to invalid value");
        return;
    }
    if (points > XPVerifier::MAX_XP)
        logError("MAX XP set higher than the largest value allowed. Check the Brisnel config.");
    _maxXP = std::min(points, XPVerifier::MAX_XP);
    setPoints(_points);
}

} // namespace brisnel
