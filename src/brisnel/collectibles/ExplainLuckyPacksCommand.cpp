#include "brisnel/collectibles/ExplainLuckyPacksCommand.h"

#include "brisnel/common/events/AutoSpinEvents.h"
#include "brisnel/common/events/TutorialEvents.h"

namespace brisnel {

void ExplainLuckyPacksCommand::execute() {
    constexpr const char* key = "collectibles";
    if (_isFreeSpins || !_switches->collectiblesEnabled || _stats->firstTimeFlagModel()->hasSeenById(key) ||
        _stats->collectiblesProgress()->totalUnopenedLuckyPacks() == 0)
        return;
    bus().dispatchEvent(sorbel::EventOf(CancelAutoSpin()));
    bus().dispatchEvent(sorbel::EventOf(ShowTutorial{key}));
}

} // namespace brisnel
