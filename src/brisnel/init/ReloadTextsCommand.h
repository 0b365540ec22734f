#pragma once

#include "brisnel/error/ErrorHandlingService.h"

namespace brisnel {

/// The texts could not be loaded: tells the player, and tries again.
class ReloadTextsCommand : public platform::Described<ReloadTextsCommand, platform::Command> {
public:
    explicit ReloadTextsCommand(std::shared_ptr<ErrorHandlingService> errors) : _errors(std::move(errors)) {}

    void execute() override;

private:
    std::shared_ptr<ErrorHandlingService> _errors;
};

} // namespace brisnel
