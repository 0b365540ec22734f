/*
 * Leads a player from the first spin to the first lucky pack and its explanation. When a spin
 * ends, one command may start a ride and another books the packs won; when its whole sequence has
 * ended, a third may show the tutorial. They share the player's progress and the "collectibles"
 * flag, which silences both the ride and the tutorial once it is set.
 */
#include "brisnel/collectibles/CollectiblesCommands.h"

#include "brisnel/collectibles/CollectiblesChanges.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/events/RideEvents.h"
#include "brisnel/common/events/TutorialEvents.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "proto/SaveChange.h"

namespace brisnel {

void PromiseFirstPackCommand::execute(const SpinEnded& event) {
    // An empty ride id means that the player is on none. A running ride is left alone, and the
    // next spin asks again.
    const bool isOnRide = !_stats->rideStatus().rideId->empty();
    const bool knowsPacks = _stats->firstTimeFlagModel()->hasSeenById("collectibles") ||
                            _stats->collectiblesProgress()->totalUnopenedLuckyPacks() > 0;
    if (!isOnRide && !knowsPacks && !event.machine.isFreeSpins())
        bus().tell(TriggerRide{"first_pack"});
}

void AwardLuckyPacksCommand::execute(const SpinEnded& spin) {
    const ActualAward* const packs = spin.awards.getAwardSum(CommonIdentifiers::AWARD_COLLECTIBLE);
    if (!packs || packs->delta == 0)
        return;
    const std::string& machine = spin.machine.modeId;
    _stats->collectiblesProgress()->addLuckyPacks(machine, static_cast<std::int32_t>(packs->delta));
    // The model above is changed for this run, and this record carries the same amount to the
    // save.
    Shared<SaveDeltaHelper>()->record(generateSpunCollectibleData(machine, packs->delta));
}

void ExplainLuckyPacksCommand::execute(const SpinSequenceEnded& spin) {
    constexpr const char* key = "collectibles";
    if (spin.machine.isFreeSpins() || !_switches->collectiblesEnabled ||
        _stats->firstTimeFlagModel()->hasSeenById(key) ||
        _stats->collectiblesProgress()->totalUnopenedLuckyPacks() == 0)
        return;
    // Automatic spins are stopped first, so that they don't go on while the tutorial is shown.
    bus().tell(CancelAutoSpin());
    bus().tell(ShowTutorial{key});
}

} // namespace brisnel
