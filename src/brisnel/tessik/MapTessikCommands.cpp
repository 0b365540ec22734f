#include "brisnel/tessik/MapTessikCommands.h"

#include "brisnel/common/rest/RestEvents.h"
#include "brisnel/tessik/TessikCommands.h"

namespace brisnel {

void MapTessikCommands::execute() {
    using Lasting = platform::CommandMap::Lasting;
    on<CheckForTessikIdCommand, sorbel::TarnelDataEvent>(RestEvents::REST_CONFIG_LOADED, Lasting::once);
    on<GetTessikIdCommand, RestServiceCommandEvent>(RestServiceCommandEvent::GET_TESSIK_ID);
}

} // namespace brisnel
