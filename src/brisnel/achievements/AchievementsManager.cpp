/*
 * Passes achievement events of the game on to the platform's achievement service and reports
 * certain unlocks to analytics. The constructor waits for the config index and then for the
 * achievement config; only init() binds the handlers that look achievements up, so _config is set
 * whenever they run. Triggers and reveals find their achievements by id or category and go out
 * under a Google id chosen by region. Unlocks come back under that same id, and report() traces
 * them to the config entry.
 */
#include "brisnel/achievements/AchievementsManager.h"

#include "brisnel/common/analytics/AnalyticsEvents.h"
#include "brisnel/common/events/PlayerEvents.h"
#include "brisnel/common/events/StartEvents.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/config/ConfigService.h"
#include "brisnel/login/GoogleEvents.h"
#include "platform/core/Log.h"
#include "sorbel/game/GameEvents.h"

#include <algorithm>

namespace brisnel {
namespace {

/// The achievements whose unlocking is reported, by their category.
const std::pair<std::string_view, const char*> reported[] = {{"freeSpin", AnalyticsEvents::ACHIEVEMENT_FREE_SPIN_BONUS},
                                                             {"IRMB", AnalyticsEvents::ACHIEVEMENT_RAINING_MONEY_BONUS},
                                                             {"slotUnlock", AnalyticsEvents::ACHIEVEMENT_SLOT_UNLOCK},
                                                             {"picker", AnalyticsEvents::ACHIEVEMENT_PICKER_BONUS}};

} // namespace

AchievementsManager::AchievementsManager() {
    _bus->once<ConfigIndexLoaded>(bound(this, [this] {
        Shared<ConfigService>()->awaitConfig<proto::AchievementConfig>("achievement_config",
                                                                       bound<&AchievementsManager::init>(this));
    }));
    // Bound at once, unlike the others, because flushing doesn't need the config.
    _bus->on<GamePaused>(bound<&AchievementsManager::flush>(this));
}

void AchievementsManager::init(std::shared_ptr<const proto::AchievementConfig> config) {
    // Has to be set before the handlers below are bound, since they dereference it without a
    // check.
    _config = std::move(config);
    _bus->on(bound<&AchievementsManager::trigger>(this));
    _bus->on(bound<&AchievementsManager::triggerCategory>(this));
    _bus->on(bound<&AchievementsManager::reveal>(this));
    _bus->on<PlayerReady, GoogleLoadComplete>(bound<&AchievementsManager::catchUp>(this));
    _bus->on(bound<&AchievementsManager::report>(this));
    // The player may have been ready before the config arrived. That event is over by now, so
    // catching up has to start from here.
    if (Shared<PlayerStatsModel>()->isInitialized())
        catchUp();
}

void AchievementsManager::trigger(const TriggerAchievement& event) {
    const auto found = std::ranges::find(_config->achievements, event.id, &proto::Achievement::id);
    if (found == _config->achievements.end())
        logWarn("Cannot find achievement {}", event.id);
    else
        award(*found, event.value);
}

void AchievementsManager::triggerCategory(const TriggerAchievementCategory& event) {
    forEachOf(event.category, [&](const proto::Achievement& achievement) { award(achievement, event.value); });
}

void AchievementsManager::reveal(const RevealAchievements& event) {
    // Checked once before the loop, so that a missing service gives one warning instead of one for
    // each achievement.
    if (!_service->isAvailable()) {
        logWarn("Achievement Service not available. Cannot reveal achievements for category ID: {}", event.category);
        return;
    }
    forEachOf(event.category, [&](const proto::Achievement& achievement) {
        _service->revealAchievement(getRegionSpecificGoogleId(achievement));
    });
}

void AchievementsManager::award(const proto::Achievement& achievement, std::uint32_t value) {
    const std::string& id = getRegionSpecificGoogleId(achievement);
    if (!_service->isAvailable())
        return;
    // The value counts only for incremental achievements: with a value of 3, such a one moves on
    // by 3 steps, while one of another type is simply unlocked.
    if (achievement.achievementType == "Incremental")
        _service->incrementAchievement(id, value);
    else
        _service->unlockAchievement(id);
}

template <class Function>
void AchievementsManager::forEachOf(const std::string& category, Function function) const {
    // Runs the function for each achievement of the category, not just the first. The flag makes
    // sure that an unknown category, such as a misspelt one, leaves a warning instead of passing
    // silently.
    bool isKnown = false;
    for (const proto::Achievement& achievement : _config->achievements)
        if (achievement.category == category) {
            isKnown = true;
            function(achievement);
        }
    if (!isKnown)
        logWarn("Cannot find achievement with category ID: {}", category);
}

// Returns a reference into the achievement itself, so it is valid only as long as the config that
// holds it. Awarding, revealing and reporting must all choose the id here, or an unlock wouldn't
// be recognised when it comes back.
const std::string& AchievementsManager::getRegionSpecificGoogleId(const proto::Achievement& achievement) const {
    return *(_build->isDevicePlatformRegionUS() ? achievement.googlePlayIdNA : achievement.googlePlayIdROW);
}

/// Whoever has a player sees what there is to collect.
void AchievementsManager::catchUp() {
    Shared<PlayerStatsModel>()->triggerAllSlotUnlockedAchievements();
    // The reveals take the way over the bus and come back to reveal(), which init() has bound
    // before.
    if (_service->isAvailable())
        for (const char* category : {"collectiblesCompleteSet", "collectiblesTrade"})
            _bus->tell(RevealAchievements{category});
}

void AchievementsManager::report(const AchievementUnlocked& event) {
    for (const proto::Achievement& achievement : _config->achievements) {
        const auto analyticsEvent = std::ranges::find(reported, std::string_view(achievement.category),
                                                      &std::pair<std::string_view, const char*>::first);
        // Both must hold: the id is the one unlocked, and its category is among those reported.
        // Other unlocks pass without an event.
        if (getRegionSpecificGoogleId(achievement) != event.achievementId || analyticsEvent == std::end(reported))
            continue;
        // Takes what stands before the first underscore: "abc_10" gives "abc". Without an
        // underscore, find() returns npos and the whole id is used.
        const std::string machine = achievement.id.substr(0, achievement.id.find('_'));
        _analytics->submitEventWithPlayer(analyticsEvent->second, {{machine, "machine"}});
    }
}

/// Who leaves the game may not come back.
void AchievementsManager::flush() {
    if (_service->isAvailable())
        _service->flushAchievementProgress();
}

} // namespace brisnel
