/*
 * Books the lucky packs of a spin twice, first in the player's progress on the device and then as
 * a change to be saved. Both get the same number for the same machine, so that the two stay in
 * step. A spin without packs leaves no record.
 */
#include "brisnel/collectibles/AwardLuckyPacksCommand.h"

#include "brisnel/collectibles/CollectiblesChanges.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "proto/SaveChange.h"

namespace brisnel {

void AwardLuckyPacksCommand::execute(const SpinEnded& spin) {
    const ActualAward* const packs = spin.awards.getAwardSum(CommonIdentifiers::AWARD_COLLECTIBLE);
    if (!packs || packs->delta == 0)
        return;
    const std::string& machine = spin.machine.modeId;
    _stats->collectiblesProgress()->addLuckyPacks(machine, static_cast<std::int32_t>(packs->delta));
    Shared<SaveDeltaHelper>()->record(generateSpunCollectibleData(machine, packs->delta));
}

} // namespace brisnel
