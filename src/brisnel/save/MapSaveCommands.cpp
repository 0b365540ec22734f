#include "brisnel/save/MapSaveCommands.h"

#include "brisnel/save/ChangelistSaveService.h"
#include "brisnel/save/RequestSaveChangelistCommand.h"
#include "brisnel/save/SaveCommands.h"
#include "brisnel/save/SaveDeltaHelper.h"

namespace brisnel {

void MapSaveCommands::execute() {
    share<SaveServiceAwareBehavior>();
    share<SaveService, ChangelistSaveService>();
    share<SaveDeltaHelper>();

    on<RequestSaveChangelistCommand, RestServiceCommandEvent>(RestServiceCommandEvent::SAVE_CHANGELIST);
    on<FlushSaveCommand>(SaveEvent::FLUSH_SAVE);
    on<SyncSaveToServerCommand, SaveEvent>(SaveEvent::SYNC_SAVE_FROM_DISK);
    on<SyncSaveToServerCommand, SaveEvent>(SaveEvent::SYNC_SAVE_FROM_DISK_WITH_SAVE_RELOAD);
}

} // namespace brisnel
