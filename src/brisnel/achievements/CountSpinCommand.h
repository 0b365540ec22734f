#pragma once

#include "brisnel/common/events/MachineEvents.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Each spin is a step, and each win another one.
class CountSpinCommand : public platform::Described<CountSpinCommand, platform::Command> {
public:
    explicit CountSpinCommand(const sorbel::EventOf<SpinEnded>& event) : _spin(event.content) {}

    void execute() override;

private:
    const SpinEnded& _spin;
};

} // namespace brisnel
