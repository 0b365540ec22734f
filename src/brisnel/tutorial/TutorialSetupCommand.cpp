/*
 * Ties each tutorial command to the event that its class names.
 */
#include "brisnel/common/Features.h"
#include "brisnel/tutorial/TutorialCommands.h"

namespace brisnel {

void TutorialSetupCommand::execute() {
    on<ExplainMachineCommand>();
    on<ShowTutorialPopupCommand>();
    on<MarkTutorialSeenCommand>();
}

} // namespace brisnel
