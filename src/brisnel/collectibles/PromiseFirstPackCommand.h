#pragma once

#include "brisnel/common/events/MachineEvents.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Puts a player who has never had a lucky pack on a ride that soon comes to one. There are none in free spins, so a
/// ride that ends there begins again.
class PromiseFirstPackCommand : public platform::Described<PromiseFirstPackCommand, platform::Command> {
public:
    explicit PromiseFirstPackCommand(const sorbel::EventOf<SpinEnded>& event) : _machine(event->machine) {}

    void execute() override;

private:
    MachineMode _machine;
    platform::Shared<PlayerStatsModel> _stats;
};

} // namespace brisnel
