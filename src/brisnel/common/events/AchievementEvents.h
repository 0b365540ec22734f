#pragma once

#include "platform/core/Named.h"
#include "platform/core/Value.h"

namespace brisnel {

/// The player has made steps towards an achievement, which the configuration knows by that id.
struct TriggerAchievement {
    static constexpr const char* TYPE = "GoogleContextEvent_TRIGGER_ACHIEVEMENT";
    std::string id;
    std::uint32_t value = 1;
};

/// The same for all achievements of a category.
struct TriggerAchievementCategory {
    static constexpr const char* TYPE = TriggerAchievement::TYPE;
    std::string category;
    std::uint32_t value = 1;
};

/// From now on, the player can read what the hidden achievements of a category ask for.
struct RevealAchievements {
    static constexpr const char* TYPE = "GoogleContextEvent_REVEAL_ACHIEVEMENT";
    std::string category;
};

/// The games service has unlocked an achievement, which goes by the service's own id here.
struct AchievementUnlocked {
    static constexpr const char* TYPE = "GoogleContextEvent_SERVICE_ACHIEVEMENT_INCREMENTED";
    std::string achievementId;
};

/// Shows the player's achievements, or offers the sign-in that they need.
struct ShowAchievements : Named<"GoogleContextEvent_SHOW_ACHIEVEMENTS"> {};

} // namespace brisnel
