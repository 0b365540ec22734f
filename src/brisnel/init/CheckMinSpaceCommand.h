#pragma once

#include "brisnel/common/BrisnelFilePaths.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Begins the start as soon as the disk has the room that the game needs.
class CheckMinSpaceCommand : public Described<CheckMinSpaceCommand, Command> {
public:
    void execute() override;

private:
    Shared<BrisnelFilePaths> _paths;
};

} // namespace brisnel
