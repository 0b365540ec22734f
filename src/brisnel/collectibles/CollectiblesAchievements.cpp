#include "brisnel/collectibles/CollectiblesAchievements.h"

#include "brisnel/common/events/AchievementEvents.h"

#include <algorithm>
#include <array>

namespace brisnel {
namespace {

std::string medalOf(const proto::CollectiblesSlotConfig& slot, std::size_t set) {
    constexpr std::array medals{"bronze", "silver", "gold"};
    return *slot.slotId + "_complete_" + (set < medals.size() ? medals[set] : "");
}

} // namespace

void CollectiblesAchievementsUtils::trackAllCompleteCollectibleSetAchievementsForSlotData(
    const proto::CollectiblesSlotConfig& slot, std::uint32_t timesCollected, Bus& bus) {
    for (std::size_t set = 0; set < slot.setConfig.size(); ++set)
        if (slot.setConfig[set].level < timesCollected)
            bus.tell(TriggerAchievement{medalOf(slot, set)});
}

void CollectiblesAchievementsUtils::trackTradeAchievement(const proto::CollectiblesSlotConfig& slot,
                                                          std::uint32_t timesCollected, Bus& bus) {
    const auto traded = std::ranges::find_if(
        slot.setConfig, [&](const proto::CollectiblesSetConfig& set) { return set.level == timesCollected; });
    if (traded != slot.setConfig.end())
        bus.tell(TriggerAchievement{medalOf(slot, traded - slot.setConfig.begin())});
    bus.tell(TriggerAchievementCategory{"collectiblesTrade"});
}

void CheckCollectiblesAchievementsAfterAuthCommand::execute() {
    for (const proto::CollectiblesSlotConfig& slot : _rules->slots())
        CollectiblesAchievementsUtils::trackAllCompleteCollectibleSetAchievementsForSlotData(
            slot, _stats->collectiblesProgress()->getCollectibleSlotProgress(*slot.slotId).timesCollected, bus());
}

} // namespace brisnel
