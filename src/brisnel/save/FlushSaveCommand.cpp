/*
 * Asks the shared save service to send what waits, and ignores whether it could.
 */
#include "brisnel/save/FlushSaveCommand.h"

#include "platform/core/Log.h"

namespace brisnel {

void FlushSaveCommand::execute() {
    logInfo("Flushing saves to the server.");
    _service->commitToServer();
}

} // namespace brisnel
