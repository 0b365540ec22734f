#pragma once

#include "brisnel/common/events/MachineEvents.h"
#include "brisnel/common/model/BasePlayerModel.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "platform/context/Command.h"

namespace brisnel {

/// A spin of the base game is to be saved: what it cost, what it has won, and the ride that the player is on.
struct SpinChange {
    static constexpr const char* TYPE = "SlotEvents_SendSpinChange";
    std::string modeId;
    SpinCost cost;
    AwardSummary awards;
};

class SendSpinChangeCommand : public CommandOn<SendSpinChangeCommand, SpinChange> {
public:
    void execute(const SpinChange& spin) override;

private:
    Shared<PlayerStatsModel> _stats;
    Shared<BrisnelConfigModel> _catalogue;
    Shared<SaveDeltaHelper> _changes;
    Shared<BasePlayerModel> _wallet;
};

/// Passes on to the machine that auto-spin has to stop.
class CancelAutoSpinCommand : public Described<CancelAutoSpinCommand, Command> {
public:
    void execute() override { bus().tell(AutoSpinCancelled{}); }
};

} // namespace brisnel
