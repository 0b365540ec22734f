/*
 * Shares the developer services, two of them in every case, and the picker of a game server,
 * together with the command that follows a choice, only when the options list servers.
 */
#include "brisnel/common/Features.h"
#include "brisnel/common/events/ServerEvents.h"
#include "brisnel/devops/ChaosMonkeyService.h"
#include "brisnel/devops/GameServerPicker.h"
#include "brisnel/devops/MapStatCache.h"
#include "brisnel/init/ServerCommands.h"

namespace brisnel {

void SetupDevOpsContext::execute() {
    share<ChaosMonkeyService>();
    share<MapStatCache>();
    if (injector().get<Options>()->serverList.empty())
        return;
    share<GameServerPicker>();
    bus().on<FindServers>(bound<&GameServerPicker::requestServers>(injector().get<GameServerPicker>().get()));
    on<LoadRestServiceConfigCommand, ServerChosen>();
}

} // namespace brisnel
