/*
 * Registers what reacts to experience, levels and unlocks, and pairs the two dialogs with their
 * mediators. From then on the parts reach each other through events on the bus.
 */
#include "brisnel/common/Features.h"
#include "brisnel/progression/LevelUpDialogView.h"
#include "brisnel/progression/LevelUpNewSlotDialogView.h"
#include "brisnel/progression/ProgressionCommands.h"
#include "brisnel/progression/UntoldLevels.h"

namespace brisnel {

void ProgressionSetupCommand::execute() {
    // A spin isn't all that can give experience: any view can say so.
    hearViews<XpEarned>();
    on<XpEarnedCommand>();
    on<SendLevelUpChangeCommand>();
    on<LevelUpProgressionCommand>();
    on<ShowLevelUpDialogCommand>();
    on<LevelUpCheckNewSlotCommand>();
    start<UntoldLevels>();
    mediate<LevelUpDialogView, LevelUpDialogMediator>();
    mediate<LevelUpNewSlotDialogView, LevelUpNewSlotMediator>();

    // This command names no event of its own, unlike those made with CommandOn, so the one that
    // triggers it is given here.
    on<CheckForSlotUnlocksCommand, CheckForUnlocks>();
    on<SuiteUnlockCommand>();
    on<SlotUnlockCommand>();
}

} // namespace brisnel
