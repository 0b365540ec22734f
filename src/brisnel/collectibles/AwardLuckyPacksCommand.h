#pragma once

#include "brisnel/common/events/MachineEvents.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Gives the player the lucky packs that a spin has won.
class AwardLuckyPacksCommand : public CommandOn<AwardLuckyPacksCommand, SpinEnded> {
public:
    void execute(const SpinEnded& spin) override;

private:
    Shared<PlayerStatsModel> _stats;
};

} // namespace brisnel
