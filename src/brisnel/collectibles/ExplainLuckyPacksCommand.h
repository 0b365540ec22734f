#pragma once

#include "brisnel/common/events/MachineEvents.h"
#include "brisnel/common/killswitch/KillSwitchService.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Shows players where their first lucky pack has gone, once they have seen what the spin has won.
class ExplainLuckyPacksCommand : public CommandOn<ExplainLuckyPacksCommand, SpinSequenceEnded> {
public:
    void execute(const SpinSequenceEnded& spin) override;

private:
    Shared<PlayerStatsModel> _stats;
    Shared<KillSwitchService> _switches;
};

} // namespace brisnel
