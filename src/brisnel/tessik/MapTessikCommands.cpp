/*
 * Starts the identity check at the first ServersFound only; the command repeats itself when
 * needed.
 */
#include "brisnel/common/Features.h"
#include "brisnel/common/events/ServerEvents.h"
#include "brisnel/tessik/CheckForTessikIdCommand.h"

namespace brisnel {

void MapTessikCommands::execute() {
    on<CheckForTessikIdCommand, ServersFound>(CommandMap::Lasting::once);
}

} // namespace brisnel
