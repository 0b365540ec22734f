#pragma once

#include "brisnel/save/SaveEvent.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Sends the changes that wait to the server now.
class FlushSaveCommand : public platform::Described<FlushSaveCommand, platform::Command> {
public:
    explicit FlushSaveCommand(std::shared_ptr<SaveService> service) : _service(std::move(service)) {}

    void execute() override;

private:
    std::shared_ptr<SaveService> _service;
};

/// Sends everything, also what an earlier run has left.
class SyncSaveToServerCommand : public platform::Described<SyncSaveToServerCommand, platform::Command> {
public:
    SyncSaveToServerCommand(const SaveEvent& event, std::shared_ptr<SaveService> service)
        : _mayReload(event.type() == SaveEvent::SYNC_SAVE_FROM_DISK_WITH_SAVE_RELOAD), _callback(event.callback),
          _service(std::move(service)) {}

    void execute() override;

private:
    bool _mayReload;
    SaveService::SyncCallback _callback;
    std::shared_ptr<SaveService> _service;
};

} // namespace brisnel
