#pragma once

#include "brisnel/common/events/TimedBonusEvents.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "brisnel/timedbonus/CollectionsModel.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Pays the timed bonus, or has the player pay for it, and saves in the same step from when on the next one counts.
class CollectCollectionsCommand : public CommandOn<CollectCollectionsCommand, CollectTimedBonus> {
public:
    void execute(const CollectTimedBonus& bonus) override;

private:
    proto::Award awardOf(const CollectTimedBonus& bonus) const;

    Shared<PlayerStatsModel> _stats;
    Shared<CollectionsModel> _bonus;
    Shared<SaveDeltaHelper> _changes;
};

} // namespace brisnel
