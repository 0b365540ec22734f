#pragma once

#include "brisnel/common/events/TimedBonusEvents.h"
#include "brisnel/common/model/BasePlayerModel.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "brisnel/timedbonus/CollectionsModel.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Offers the timed bonus to who has run out of coins, if it is there or can be paid in diamonds. Otherwise the store
/// opens.
class OfferCoinsCommand : public CommandOn<OfferCoinsCommand, CoinsRunOut> {
public:
    void execute(const CoinsRunOut&) override;

private:
    Shared<CollectionsModel> _bonus;
    Shared<PlayerStatsModel> _stats;
    Shared<BasePlayerModel> _wallet;
};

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
