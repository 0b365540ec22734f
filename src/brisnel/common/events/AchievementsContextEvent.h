#pragma once

#include "platform/core/Event.h"

namespace brisnel {

/// The player made steps towards an achievement.
class AchievementsContextEvent : public platform::Described<AchievementsContextEvent, platform::Event> {
public:
    static constexpr const char* TRIGGER_ACHIEVEMENT = "GoogleContextEvent_TRIGGER_ACHIEVEMENT";

    /// What the name is: that of one achievement, or of all that count the same thing.
    enum class Kind { achievement, category };

    explicit AchievementsContextEvent(std::string name, Kind kind = Kind::achievement, std::uint32_t value = 1)
        : Described(TRIGGER_ACHIEVEMENT), name(std::move(name)), kind(kind), value(value) {}

    const std::string name;
    const Kind kind;
    const std::uint32_t value;
};

} // namespace brisnel
