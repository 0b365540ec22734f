#include "brisnel/tutorial/TutorialSetupCommand.h"

#include "brisnel/tutorial/TutorialCommands.h"

namespace brisnel {

void TutorialSetupCommand::execute() {
    on<ExplainMachineCommand, MachineEntered>();
    on<ShowTutorialPopupCommand, ShowTutorial>();
    on<MarkTutorialSeenCommand, MarkTutorialSeen>();
}

} // namespace brisnel
