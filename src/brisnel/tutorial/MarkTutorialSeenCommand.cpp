#include "brisnel/tutorial/MarkTutorialSeenCommand.h"

#include "brisnel/common/events/FeatureEvents.h"

namespace brisnel {

void ExplainMachineCommand::execute() {
    bus().dispatchEvent(
        sorbel::TarnelDataEvent(TutorialPopupEvents::GENERIC_TUTORIAL, platform::record({{"type", _modeId}})));
}

void TutorialSetupCommand::execute() {
    on<ExplainMachineCommand, MachineEntered>();
    on<MarkTutorialSeenCommand, sorbel::IDataEvent>(TutorialPopupEvents::MARK_TUTORIAL_SEEN);
}

} // namespace brisnel
