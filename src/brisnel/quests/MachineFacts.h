#pragma once

#include "brisnel/common/events/BonusGameEvents.h"
#include "brisnel/common/events/MachineEvents.h"
#include "brisnel/common/killswitch/KillSwitchService.h"
#include "brisnel/common/model/QuestsConditionsModel.h"
#include "platform/context/Bus.h"
#include "platform/context/Injector.h"

namespace brisnel {

/// Gathers what the player does on machines, and has the quests evaluated by it once for each spin.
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

    bool _isSpinToEvaluate = false;
    Shared<Bus> _bus;
    Shared<QuestsConditionsModel> _facts;
    Shared<KillSwitchService> _switches;
};

} // namespace brisnel
