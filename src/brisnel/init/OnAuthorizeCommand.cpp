#include "brisnel/init/OnAuthorizeCommand.h"

#include "brisnel/common/analytics/FlushAnalyticsCommand.h"
#include "brisnel/common/rest/GameServerCommand.h"
#include "brisnel/save/SaveCommands.h"
#include "platform/context/CommandMap.h"
#include "sorbel/game/GameEvents.h"

namespace brisnel {

void OnAuthorizeCommand::execute() {
    // Mapping a second time changes nothing.
    commandMap().map<FlushSaveCommand>(sorbel::GameEvents::PAUSED);
    commandMap().map<FlushAnalyticsCommand>(sorbel::GameEvents::PAUSED);
    commandMap().map<CheckSessionCommand>(sorbel::GameEvents::RESUMED);
}

} // namespace brisnel
