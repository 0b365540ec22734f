/*
 * Chooses what to offer a player without coins, and records the timed bonus when it is hurried or
 * collected. Amounts are those for the player's current level. A bonus that is bought and then
 * taken passes through twice: first diamonds go with a time of 0, then coins come with the present
 * time.
 */
#include "brisnel/timedbonus/TimedBonusCommands.h"

#include "brisnel/common/Awards.h"
#include "brisnel/common/events/StoreEvents.h"
#include "proto/SaveChange.h"
#include "sorbel/core/ServerTime.h"

#include <cmath>

namespace brisnel {

void OfferCoinsCommand::execute(const CoinsRunOut&) {
    const std::uint32_t level = _stats->xp()->level();
    const bool isWorthIt = _bonus->queryMinorBonus(level) > 0;
    // A due bonus costs nothing, so the diamonds don't matter then.
    if (isWorthIt && (_bonus->isDue || _wallet->diamonds() >= _bonus->queryAutoFinishAmount(level)))
        bus().tell(OpenHurryUpDialog{.isShort = true});
    else
        bus().tell(ShowStore{.tab = ShowStore::COINS, .isShort = true});
}

void CollectCollectionsCommand::execute(const CollectTimedBonus& bonus) {
    // A bonus that was paid for has been due for ever, also after the next start.
    const double timestamp = bonus.isHurried ? 0 : std::floor(ServerTime::instance().time());
    // The button counts from this value right after the command. Without a suite, only the change
    // is recorded.
    if (const auto suite = _stats->getSuiteProgress(CollectionsModel::SUITE))
        suite->minorTimeStamp = timestamp;
    _changes->record(proto::CollectBonusChange{.bonusType = "minor",
                                               .suiteId = CollectionsModel::SUITE,
                                               .award = {awardOf(bonus)},
                                               .timestamp = static_cast<std::uint64_t>(timestamp)});
    _changes->flush();
}

/// The server's records have these names in capitals.
proto::Award CollectCollectionsCommand::awardOf(const CollectTimedBonus& bonus) const {
    const std::uint32_t level = _stats->xp()->level();
    // A price is a negative award: a cost of 3 becomes -3 diamonds.
    return bonus.isHurried ? toAward("DIAMONDS", -_bonus->queryAutoFinishAmount(level))
                           : toAward("COINS", _bonus->queryMinorBonus(level));
}

} // namespace brisnel
