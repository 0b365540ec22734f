#include "brisnel/devops/SetupDevOpsContext.h"

#include "brisnel/common/rest/RestEvents.h"
#include "brisnel/devops/ChaosMonkeyService.h"
#include "brisnel/devops/GameServerPicker.h"
#include "brisnel/devops/MapStatCache.h"
#include "brisnel/init/LoadRestServiceConfigCommand.h"

namespace brisnel {

void SetupDevOpsContext::execute() {
    share<ChaosMonkeyService>();
    share<MapStatCache>();
    if (injector().get<Options>()->serverList.empty())
        return;
    share<GameServerPicker>();
    commandMap().unmap<LoadRestServiceConfigCommand>(RestEvents::LOAD_REST_CONFIG);
    bus().addEventListener(RestEvents::LOAD_REST_CONFIG, platform::bound<&GameServerPicker::requestServers>(
                                                             injector().get<GameServerPicker>().get()));
    on<LoadRestServiceConfigCommand>(GameServerPicker::SELECTED_URL);
}

} // namespace brisnel
