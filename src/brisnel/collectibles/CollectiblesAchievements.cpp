/*
 * Works out from a player's progress which sets of a machine have earned their medal, and tells
 * the bus of them. Nothing here remembers what was told before, so a further call tells it again.
 */
#include "brisnel/collectibles/CollectiblesAchievements.h"

#include "brisnel/common/events/AchievementEvents.h"

#include <array>

namespace brisnel {
namespace {

std::string medalOf(const proto::CollectiblesSlotConfig& slot, std::size_t set) {
    // Counted from zero: set 0 of machine "s1g1m1" gives "s1g1m1_complete_bronze".
    constexpr std::array medals{"bronze", "silver", "gold"};
    return *slot.slotId + "_complete_" + (set < medals.size() ? medals[set] : "");
}

} // namespace

void CollectiblesAchievementsUtils::trackAllCompleteCollectibleSetAchievementsForSlotData(
    const proto::CollectiblesSlotConfig& slot, CollectiblesProgressModel& progress, Bus& bus) {
    const std::uint32_t timesCollected = progress.getCollectibleSlotProgress(*slot.slotId).timesCollected;
    for (std::size_t index = 0; index < slot.setConfig.size(); ++index) {
        const proto::CollectiblesSetConfig& set = slot.setConfig[index];
        // With timesCollected at 2, the sets of level 0 and 1 were traded in and count at once.
        // Level 2 counts only if its items are complete now, and level 3 not yet. A current set
        // that requires nothing is not taken as complete.
        if (set.level < timesCollected ||
            (set.level == timesCollected && !set.reqs.empty() && progress.isCollectiblesSetComplete(set)))
            bus.tell(TriggerAchievement{medalOf(slot, index)});
    }
}

void CheckCollectiblesAchievementsAfterAuthCommand::execute() {
    for (const proto::CollectiblesSlotConfig& slot : _rules->slots())
        CollectiblesAchievementsUtils::trackAllCompleteCollectibleSetAchievementsForSlotData(
            slot, *_stats->collectiblesProgress(), bus());
}

} // namespace brisnel
