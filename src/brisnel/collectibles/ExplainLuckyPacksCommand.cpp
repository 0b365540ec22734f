/*
 * Stops auto spin and then shows the collectibles tutorial, unless the spin was a free one, the
 * feature is off, the tutorial was seen or no pack is waiting.
 */
#include "brisnel/collectibles/ExplainLuckyPacksCommand.h"

#include "brisnel/common/events/AutoSpinEvents.h"
#include "brisnel/common/events/TutorialEvents.h"

namespace brisnel {

void ExplainLuckyPacksCommand::execute(const SpinSequenceEnded& spin) {
    // Names both the seen flag and the tutorial.
    constexpr const char* key = "collectibles";
    if (spin.machine.isFreeSpins() || !_switches->collectiblesEnabled ||
        _stats->firstTimeFlagModel()->hasSeenById(key) ||
        _stats->collectiblesProgress()->totalUnopenedLuckyPacks() == 0)
        return;
    bus().tell(CancelAutoSpin());
    bus().tell(ShowTutorial{key});
}

} // namespace brisnel
