/*
 * Both commands pass their work on to the save service they were built with; for a sync, the type
 * of the event decides whether a reload may follow.
 */
#include "brisnel/save/SaveCommands.h"

#include "platform/core/Log.h"

namespace brisnel {

void FlushSaveCommand::execute() {
    platform::logInfo("Flushing saves to the server.");
    _service->commitToServer();
}

void SyncSaveToServerCommand::execute() {
    platform::logInfo("Attempt to sync save from disk to server{}.", _mayReload ? " then reload save" : "");
    _service->syncSaveToServer(_mayReload ? SaveService::Reload::ifChanged : SaveService::Reload::never, _callback);
}

} // namespace brisnel
