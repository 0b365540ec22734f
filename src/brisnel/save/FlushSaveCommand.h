#pragma once

#include "brisnel/common/SaveService.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Sends the changes that wait to the server now.
class FlushSaveCommand : public Described<FlushSaveCommand, Command> {
public:
    void execute() override;

private:
    Shared<SaveService> _service;
};

} // namespace brisnel
