#include "brisnel/quests/QuestsSetupCommand.h"

#include "brisnel/quests/MachineFacts.h"

namespace brisnel {

void QuestsSetupCommand::execute() {
    share<QuestsConditionsModel>();
    start<MachineFacts>();
}

} // namespace brisnel
