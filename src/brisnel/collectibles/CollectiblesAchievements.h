#pragma once

#include "brisnel/collectibles/CollectiblesConfigModel.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "platform/context/Command.h"

namespace brisnel {

/// The first three sets of a machine are worth a medal each.
namespace CollectiblesAchievementsUtils {

/// All that a player has earned who has traded in so many sets.
void trackAllCompleteCollectibleSetAchievementsForSlotData(const proto::CollectiblesSlotConfig& slot,
                                                           std::uint32_t timesCollected, Bus& bus);
/// A set is traded in, after so many others.
void trackTradeAchievement(const proto::CollectiblesSlotConfig& slot, std::uint32_t timesCollected, Bus& bus);

} // namespace CollectiblesAchievementsUtils

/// Tells again of what was earned while nobody could take note of it.
class CheckCollectiblesAchievementsAfterAuthCommand
    : public Described<CheckCollectiblesAchievementsAfterAuthCommand, Command> {
public:
    void execute() override;

private:
    Shared<PlayerStatsModel> _stats;
    Shared<CollectiblesConfigModel> _rules;
};

} // namespace brisnel
