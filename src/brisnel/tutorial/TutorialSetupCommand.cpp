#include "brisnel/tutorial/TutorialSetupCommand.h"

#include "brisnel/common/events/FeatureEvents.h"
#include "brisnel/tutorial/MarkTutorialSeenCommand.h"

namespace brisnel {

void TutorialSetupCommand::execute() {
    on<ExplainMachineCommand, MachineEntered>();
    on<MarkTutorialSeenCommand, sorbel::IDataEvent>(TutorialPopupEvents::MARK_TUTORIAL_SEEN);
}

} // namespace brisnel
