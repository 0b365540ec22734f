#pragma once

#include "brisnel/error/ErrorHandlingService.h"

namespace brisnel {

/// The texts could not be loaded: tells the player, and tries again.
class ReloadTextsCommand : public Described<ReloadTextsCommand, Command> {
public:
    void execute() override;

private:
    Shared<ErrorHandlingService> _errors;
};

} // namespace brisnel
