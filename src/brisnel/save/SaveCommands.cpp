#include "brisnel/save/SaveCommands.h"

#include "brisnel/save/ChangelistSaveService.h"
#include "brisnel/save/RequestSaveChangelistCommand.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "platform/context/CommandMap.h"
#include "platform/core/Log.h"

namespace brisnel {

void MapSaveCommands::execute() {
    injector().mapSingleton<SaveServiceAwareBehavior>();
    injector().mapSingleton<SaveService, ChangelistSaveService>();
    injector().mapSingleton<SaveDeltaHelper>();

    platform::CommandMap& commands = commandMap();
    commands.map<RequestSaveChangelistCommand, RestServiceCommandEvent>(RestServiceCommandEvent::SAVE_CHANGELIST);
    commands.map<FlushSaveCommand>(SaveEvent::FLUSH_SAVE);
    commands.map<SyncSaveToServerCommand, SaveEvent>(SaveEvent::SYNC_SAVE_FROM_DISK);
    commands.map<SyncSaveToServerCommand, SaveEvent>(SaveEvent::SYNC_SAVE_FROM_DISK_WITH_SAVE_RELOAD);
}

void FlushSaveCommand::execute() {
    platform::logInfo("Flushing saves to the server.");
    _service->commitToServer();
}

void SyncSaveToServerCommand::execute() {
    platform::logInfo("Attempt to sync save from disk to server{}.", _mayReload ? " then reload save" : "");
    _service->syncSaveToServer(_mayReload ? SaveService::Reload::ifChanged : SaveService::Reload::never, _callback);
}

} // namespace brisnel
