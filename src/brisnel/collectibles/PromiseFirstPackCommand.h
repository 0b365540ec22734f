#pragma once

#include "brisnel/common/events/MachineEvents.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Puts a player who has never had a lucky pack on a ride that soon comes to one. There are none in free spins, so a
/// ride that ends there begins again.
class PromiseFirstPackCommand : public CommandOn<PromiseFirstPackCommand, SpinEnded> {
public:
    void execute(const SpinEnded& event) override;

private:
    Shared<PlayerStatsModel> _stats;
};

} // namespace brisnel
