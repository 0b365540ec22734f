#pragma once

#include "platform/context/Command.h"

namespace brisnel {

/// Finds out whether another device has taken the account meanwhile.
class CheckSessionCommand : public Described<CheckSessionCommand, Command> {
public:
    void execute() override;
};

} // namespace brisnel
