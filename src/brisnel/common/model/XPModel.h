#pragma once

#include "brisnel/common/ValueVerifiers.h"
#include "platform/core/Class.h"
#include "platform/core/Signal.h"

#include <cstdint>

namespace brisnel {

/// The player's level, and the points gathered towards the next. On the highest level they end at a maximum.
class XPModel : public Described<XPModel, Object> {
public:
    std::uint32_t level() const { return _level; }
    void setLevel(std::uint32_t level);
    double points() const { return _points; }
    void setPoints(double points);

    void setMaxLevel(std::uint32_t level) { _maxLevel = level; }
    void setMaxXP(double points);
    bool levelMaxedOut() const { return _level == _maxLevel; }
    bool xpMaxedOut() const { return levelMaxedOut() && _points >= _maxXP; }

    /// Carry the old and the new value, whenever one is set.
    Signal<std::uint32_t, std::uint32_t> levelUpdated;
    Signal<double, double> pointsUpdated;

private:
    std::uint32_t _level = 1;
    double _points = 0;
    std::uint32_t _maxLevel = 1000;
    double _maxXP = XPVerifier::MAX_XP;
};

} // namespace brisnel
