#pragma once

#include "platform/context/Command.h"

namespace brisnel {

/// Maps the links of the start, each of which ends with the event that runs the next.
class StartSetupCommand : public platform::Described<StartSetupCommand, platform::Command> {
public:
    void execute() override;
};

} // namespace brisnel
