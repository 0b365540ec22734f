#pragma once

#include "brisnel/common/events/BonusGameEvents.h"
#include "brisnel/common/events/MachineEvents.h"
#include "brisnel/common/killswitch/KillSwitchService.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/common/model/QuestsConditionsModel.h"
#include "platform/context/Bus.h"
#include "platform/context/Injector.h"

namespace brisnel {

/// Has the quests evaluated by what the player does on machines: once for each spin, whether it was paid or free, and
/// once for what a bonus game has brought as a whole.
class MachineFacts : public Described<MachineFacts, Object> {
public:
    MachineFacts();

private:
    void onMachineEntered(const MachineEntered& event);
    void onSpinStarted(const SpinStarted& event);
    void onSequenceEnded(const SpinSequenceEnded& event);
    void evaluateWith(const char* minigame);
    void onBonusGameEnded(const BonusGameEnded& event);
    void evaluateSpin();

    /// The one that is still to be evaluated.
    std::optional<SpinStarted> _spin;
    Shared<Bus> _bus;
    Shared<PlayerStatsModel> _stats;
    Shared<QuestsConditionsModel> _facts;
    Shared<KillSwitchService> _switches;
};

} // namespace brisnel
