#pragma once

#include "platform/context/Command.h"

namespace brisnel {

/// Marks the first run of an installation. Secrets can outlive the game's storage, and those of an earlier installation
/// are not for this one: so they go then, before anybody asks for them.
class FlagFirstTimeRunCommand : public Described<FlagFirstTimeRunCommand, Command> {
public:
    void execute() override;
};

} // namespace brisnel
