/*
 * Answers a lack of coins with the timed bonus if the player can have it now.
 */
#include "brisnel/timedbonus/OfferCoinsCommand.h"

#include "brisnel/common/events/StoreEvents.h"

namespace brisnel {

void OfferCoinsCommand::execute(const CoinsRunOut&) {
    const std::uint32_t level = _stats->xp()->level();
    // A bonus that pays nothing is no help, so then the store opens even if it is due.
    const bool isWorthIt = _bonus->queryMinorBonus(level) > 0;
    if (isWorthIt && (_bonus->isDue || _wallet->diamonds() >= _bonus->queryAutoFinishAmount(level)))
        bus().tell(OpenHurryUpDialog{.isShort = true});
    else
        bus().tell(ShowStore{.tab = ShowStore::COINS, .isShort = true});
}

} // namespace brisnel
