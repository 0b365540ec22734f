#pragma once

#include "platform/core/Event.h"

namespace brisnel {

/// The player made steps towards an achievement.
class AchievementsContextEvent : public platform::Described<AchievementsContextEvent, platform::Event> {
public:
    static constexpr const char* TRIGGER_ACHIEVEMENT = "GoogleContextEvent_TRIGGER_ACHIEVEMENT";

    explicit AchievementsContextEvent(std::string achievementId, std::uint32_t value = 1)
        : Described(TRIGGER_ACHIEVEMENT), achievementId(std::move(achievementId)), value(value) {}

    const std::string achievementId;
    const std::uint32_t value;
};

} // namespace brisnel
