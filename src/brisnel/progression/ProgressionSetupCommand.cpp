#include "brisnel/progression/ProgressionSetupCommand.h"

#include "brisnel/common/events/ProgressionEvent.h"
#include "brisnel/progression/LevelUpCommands.h"
#include "brisnel/progression/LevelUpDialogView.h"
#include "brisnel/progression/LevelUpNewSlotDialogView.h"
#include "brisnel/progression/UnlockCommands.h"

namespace brisnel {

void ProgressionSetupCommand::execute() {
    on<XpEarnedCommand>(ProgressionEvent::XP_EARNED);
    on<SendLevelUpChangeCommand>(ProgressionEvent::SEND_LEVEL_UP_CHANGE);
    on<LevelUpProgressionCommand>(ProgressionEvent::LEVELED_UP);
    on<ShowLevelUpDialogCommand>(ProgressionEvent::SHOW_LEVEL_UP_DIALOG);
    on<LevelUpCheckNewSlotCommand>(ProgressionEvent::SHOW_NEW_SLOT_DIALOG);
    mediate<LevelUpDialogView, LevelUpDialogMediator>();
    mediate<LevelUpNewSlotDialogView, LevelUpNewSlotMediator>();

    on<CheckForSlotUnlocksCommand>(SlotEvents::CHECK_FOR_UNLOCKS);
    on<SuiteUnlockCommand>(SlotEvents::SUITE_UNLOCK);
    on<SlotUnlockCommand>(SlotEvents::SLOT_UNLOCK);
}

} // namespace brisnel
