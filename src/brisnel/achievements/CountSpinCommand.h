#pragma once

#include "brisnel/common/events/MachineEvents.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Each spin is a step, and each win another one.
class CountSpinCommand : public CommandOn<CountSpinCommand, SpinEnded> {
public:
    void execute(const SpinEnded& spin) override;
};

} // namespace brisnel
