#pragma once

#include "brisnel/error/ErrorHandlingService.h"
#include "brisnel/game/BrisnelFilePaths.h"

namespace brisnel {

/// Begins the start as soon as the disk has the room that the game needs.
class CheckMinSpaceCommand : public platform::Described<CheckMinSpaceCommand, platform::Command> {
public:
    static constexpr const char* COMPLETE = "CheckMinSpaceCommand_COMPLETE";

    CheckMinSpaceCommand(std::shared_ptr<ErrorHandlingService> errors, std::shared_ptr<BrisnelFilePaths> paths)
        : _errors(std::move(errors)), _paths(std::move(paths)) {}

    void execute() override;

private:
    std::shared_ptr<ErrorHandlingService> _errors;
    std::shared_ptr<BrisnelFilePaths> _paths;
};

} // namespace brisnel
