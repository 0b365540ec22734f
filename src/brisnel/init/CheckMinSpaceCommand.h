#pragma once

#include "brisnel/common/BrisnelFilePaths.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Begins the start as soon as the disk has the room that the game needs.
class CheckMinSpaceCommand : public platform::Described<CheckMinSpaceCommand, platform::Command> {
public:
    static constexpr const char* COMPLETE = "CheckMinSpaceCommand_COMPLETE";

    explicit CheckMinSpaceCommand(std::shared_ptr<BrisnelFilePaths> paths) : _paths(std::move(paths)) {}

    void execute() override;

private:
    std::shared_ptr<BrisnelFilePaths> _paths;
};

} // namespace brisnel
