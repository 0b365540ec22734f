/*
 * Sets up the quests: starts three objects, one of which listens for progress from its constructor
 * on, then ties the dialog view to its mediator and registers two commands.
 */
#include "brisnel/common/Features.h"
#include "brisnel/quests/MachineFacts.h"
#include "brisnel/quests/QuestCommands.h"
#include "brisnel/quests/QuestDialogs.h"
#include "brisnel/quests/QuestsManager.h"

namespace brisnel {

void QuestsSetupCommand::execute() {
    start<MachineFacts>();
    start<QuestsManager>();
    start<QuestDialogs>();
    mediate<QuestDialogView, QuestDialogMediator>();
    on<GiveQuestRewardCommand>();
    on<FilterFailedQuestsCommand, FilterFailedQuests>();
}

} // namespace brisnel
