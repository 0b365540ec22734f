#pragma once

#include "platform/core/Event.h"

#include <functional>

namespace brisnel {

/// Has the changes sent that an earlier run left on the disk.
class SyncSaveEvent : public platform::Described<SyncSaveEvent, platform::Event> {
public:
    static constexpr const char* SYNC_SAVE_FROM_DISK_WITH_SAVE_RELOAD =
        "SaveEvents_SYNC_SAVE_FROM_DISK_WITH_SAVE_RELOAD";

    /// Called once, when there is nothing left to send. It is told whether there was: then what the game knows of the
    /// player is out of date.
    using Callback = std::function<void(bool isReloadNeeded)>;

    explicit SyncSaveEvent(Callback callback)
        : Described(SYNC_SAVE_FROM_DISK_WITH_SAVE_RELOAD), callback(std::move(callback)) {}

    const Callback callback;
};

} // namespace brisnel
