#pragma once

#include "platform/core/Event.h"

namespace brisnel {

/// The player has won experience, or has reached a level by it.
class ProgressionEvent : public platform::Described<ProgressionEvent, platform::Event> {
public:
    static constexpr const char* XP_EARNED = "ProgressionEvent_XPEarned";
    static constexpr const char* LEVELED_UP = "ProgressionEvent_LeveledUp";

    /// The value is the points, or the level. While a bonus game is about to begin, nothing should get in its way.
    ProgressionEvent(platform::EventType type, double value, bool isBonusPending)
        : Described(type), value(value), isBonusPending(isBonusPending) {}

    const double value;
    const bool isBonusPending;

    std::shared_ptr<Event> clone() const override {
        return platform::create<ProgressionEvent>(type(), value, isBonusPending);
    }
};

} // namespace brisnel
