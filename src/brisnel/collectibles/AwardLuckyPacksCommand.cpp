#include "brisnel/collectibles/AwardLuckyPacksCommand.h"

#include "brisnel/collectibles/CollectiblesChanges.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/events/AutoSpinEvents.h"
#include "brisnel/common/events/TutorialEvents.h"
#include "brisnel/save/SaveDeltaHelper.h"

namespace brisnel {

void AwardLuckyPacksCommand::execute() {
    const ActualAward* const packs = _spin.awards.getAwardSum(CommonIdentifiers::AWARD_COLLECTIBLE);
    if (!packs || packs->delta == 0)
        return;
    save(packs->delta);
    if (_stats->firstTimeFlagModel()->hasSeenById("collectibles"))
        return;
    bus().dispatchEvent(sorbel::EventOf(CancelAutoSpin()));
    bus().dispatchEvent(sorbel::EventOf(ShowTutorial{"collectibles"}));
}

void AwardLuckyPacksCommand::save(double packs) {
    const std::string& machine = _spin.machine.modeId;
    _stats->collectiblesProgress()->addLuckyPacks(machine, static_cast<std::int32_t>(packs));
    platform::Shared<SaveDeltaHelper>()->record(generateSpunCollectibleData(machine, packs));
}

} // namespace brisnel
