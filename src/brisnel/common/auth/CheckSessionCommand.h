#pragma once

#include "platform/context/Command.h"

namespace brisnel {

/// Finds out whether another device has taken the account meanwhile.
class CheckSessionCommand : public platform::Described<CheckSessionCommand, platform::Command> {
public:
    void execute() override;
};

} // namespace brisnel
