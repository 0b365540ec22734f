#pragma once

#include "brisnel/collectibles/CollectiblesConfigModel.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "platform/context/Command.h"

namespace brisnel {

/// The first three sets of a machine are worth a medal each.
namespace CollectiblesAchievementsUtils {

/// All that a player has earned: for the sets that were traded in, and for one that is complete.
void trackAllCompleteCollectibleSetAchievementsForSlotData(const proto::CollectiblesSlotConfig& slot,
                                                           CollectiblesProgressModel& progress, Bus& bus);

} // namespace CollectiblesAchievementsUtils

/// Tells of what was earned, also while nobody could take note of it.
class CheckCollectiblesAchievementsAfterAuthCommand
    : public Described<CheckCollectiblesAchievementsAfterAuthCommand, Command> {
public:
    void execute() override;

private:
    Shared<PlayerStatsModel> _stats;
    Shared<CollectiblesConfigModel> _rules;
};

} // namespace brisnel
