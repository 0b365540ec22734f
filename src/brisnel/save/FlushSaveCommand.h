#pragma once

#include "brisnel/save/SaveService.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Sends the changes that wait to the server now.
class FlushSaveCommand : public platform::Described<FlushSaveCommand, platform::Command> {
public:
    explicit FlushSaveCommand(std::shared_ptr<SaveService> service) : _service(std::move(service)) {}

    void execute() override { _service->commitToServer(); }

private:
    std::shared_ptr<SaveService> _service;
};

} // namespace brisnel
