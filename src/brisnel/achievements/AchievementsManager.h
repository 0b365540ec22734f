#pragma once

#include "brisnel/common/analytics/AnalyticsService.h"
#include "brisnel/common/events/AchievementEvents.h"
#include "brisnel/common/model/BuildConfigModel.h"
#include "brisnel/login/IGoogleGamesService.h"
#include "platform/context/Bus.h"
#include "platform/context/Injector.h"
#include "proto/Achievement.h"

namespace brisnel {

/// Tells the games service what the player has achieved, by the service's own ids. Until the configuration has them,
/// and while nobody is signed in there, nothing counts.
class AchievementsManager : public Described<AchievementsManager, Object> {
public:
    AchievementsManager();

private:
    void init(std::shared_ptr<const proto::AchievementConfig> config);

    void trigger(const TriggerAchievement& event);
    void triggerCategory(const TriggerAchievementCategory& event);
    void reveal(const RevealAchievements& event);
    void award(const proto::Achievement& achievement, std::uint32_t value);
    /// Calls with each achievement of the category, in the order of the configuration.
    template <class Function>
    void forEachOf(const std::string& category, Function function) const;
    /// What the service calls the achievement in this build.
    const std::string& getRegionSpecificGoogleId(const proto::Achievement& achievement) const;

    /// What was unlocked while nobody was signed in.
    void catchUp();
    void report(const AchievementUnlocked& event);
    void flush();

    std::shared_ptr<const proto::AchievementConfig> _config;
    Shared<Bus> _bus;
    Shared<IAchievementsService> _service;
    Shared<BuildConfigModel> _build;
    Shared<AnalyticsService> _analytics;
};

} // namespace brisnel
