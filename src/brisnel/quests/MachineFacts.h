#pragma once

#include "brisnel/common/events/BonusModeTransitionEvent.h"
#include "brisnel/common/events/MachineEvents.h"
#include "brisnel/common/killswitch/KillSwitchService.h"
#include "brisnel/common/model/QuestsConditionsModel.h"
#include "platform/context/Injector.h"

namespace brisnel {

/// Gathers what the player does on machines, and has the quests evaluated by it once for each spin.
class MachineFacts : public platform::Described<MachineFacts, platform::Object> {
public:
    MachineFacts();

private:
    void onMachineEntered(const sorbel::EventOf<MachineEntered>& event);
    void onSpinStarted(const sorbel::EventOf<SpinStarted>& event);
    void onSequenceEnded(const sorbel::EventOf<SpinSequenceEnded>& event);
    void onPickerGame(const BonusModeTransitionEvent& event);
    void onBonusGameEnded(const sorbel::EventOf<BonusGameEnded>& event);
    void evaluateSpin();

    bool _isSpinToEvaluate = false;
    platform::Shared<platform::Bus> _bus;
    platform::Shared<QuestsConditionsModel> _facts;
    platform::Shared<KillSwitchService> _switches;
};

} // namespace brisnel
