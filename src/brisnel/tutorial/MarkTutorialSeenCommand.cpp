/*
 * Turns the entering of a machine into a generic tutorial event whose type is its mode id.
 */
#include "brisnel/tutorial/MarkTutorialSeenCommand.h"

#include "brisnel/common/events/FeatureEvents.h"

namespace brisnel {

void ExplainMachineCommand::execute() {
    bus().dispatchEvent(
        sorbel::TarnelDataEvent(TutorialPopupEvents::GENERIC_TUTORIAL, platform::record({{"type", _modeId}})));
}

} // namespace brisnel
