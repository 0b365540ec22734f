#pragma once

#include "brisnel/common/events/MachineEvents.h"
#include "brisnel/common/killswitch/KillSwitchService.h"
#include "platform/context/Injector.h"

namespace brisnel {

/// Takes the tournaments to the machine that the player is on: each has one of its own, for which every spin counts.
class TournamentsOnMachine : public platform::Described<TournamentsOnMachine, platform::Object> {
public:
    TournamentsOnMachine();

private:
    void onMachineEntered(const sorbel::EventOf<MachineEntered>& event);
    void onSpinStarted(const sorbel::EventOf<SpinStarted>& event);
    void onSpinEnded(const sorbel::EventOf<SpinEnded>& event);
    void onSequenceEnded(const sorbel::EventOf<SpinSequenceEnded>& event);
    void tell(const char* type, std::shared_ptr<platform::Record> data = nullptr);

    platform::Shared<platform::EventDispatcher> _bus;
    platform::Shared<KillSwitchService> _switches;
};

} // namespace brisnel
