/*
 * Keeps no state of its own: it asks for the ride "first_pack" whenever a spin ends, as long as
 * the conditions hold.
 */
#include "brisnel/collectibles/PromiseFirstPackCommand.h"

#include "brisnel/common/events/RideEvents.h"

namespace brisnel {

void PromiseFirstPackCommand::execute(const SpinEnded& event) {
    const bool isOnRide = !_stats->rideStatus().rideId->empty();
    // Either sign will do: an unopened pack counts even without the flag.
    const bool knowsPacks = _stats->firstTimeFlagModel()->hasSeenById("collectibles") ||
                            _stats->collectiblesProgress()->totalUnopenedLuckyPacks() > 0;
    if (!isOnRide && !knowsPacks && !event.machine.isFreeSpins())
        bus().tell(TriggerRide{"first_pack"});
}

} // namespace brisnel
