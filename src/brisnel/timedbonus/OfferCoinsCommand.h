#pragma once

#include "brisnel/common/events/TimedBonusEvents.h"
#include "brisnel/common/model/BasePlayerModel.h"
#include "brisnel/common/model/PlayerStatsModel.h"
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

} // namespace brisnel
