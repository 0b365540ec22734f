#pragma once

#include "brisnel/common/SaveService.h"
#include "platform/core/Event.h"

namespace brisnel {

/// Asks for the player's changes to be sent now.
class SaveEvent : public platform::Described<SaveEvent, platform::Event> {
public:
    /// Those that there are. Any event of this type will do.
    static constexpr const char* FLUSH_SAVE = "SaveEvents_FLUSH_SAVE";
    /// All of them, also those that an earlier run has left on the disk. The callback comes once, when that is done;
    /// for the second type it is told whether the player has to be loaded again.
    static constexpr const char* SYNC_SAVE_FROM_DISK = "SaveEvents_SYNC_SAVE_FROM_DISK";
    static constexpr const char* SYNC_SAVE_FROM_DISK_WITH_SAVE_RELOAD =
        "SaveEvents_SYNC_SAVE_FROM_DISK_WITH_SAVE_RELOAD";

    explicit SaveEvent(platform::EventType type, SaveService::SyncCallback callback = nullptr)
        : Described(type), callback(std::move(callback)) {}

    const SaveService::SyncCallback callback;
};

} // namespace brisnel
