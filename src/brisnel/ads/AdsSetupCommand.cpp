#include "brisnel/ads/AdsSetupCommand.h"

#include "brisnel/common/events/FeatureEvents.h"
#include "brisnel/common/events/MachineEvents.h"

namespace brisnel {
namespace {

/// Whoever leaves a machine sees the advertisement that comes then.
class AwaitMachineEndCommand : public platform::Described<AwaitMachineEndCommand, platform::Command> {
public:
    void execute() override {
        bus().dispatchEvent(sorbel::TarnelDataEvent(BurstlyEvent::SET_NEXT_INTERSTITIAL_TRIGGER,
                                                    platform::record({{"zoneName", "postslot"}})));
    }
};

} // namespace

void AdsSetupCommand::execute() {
    on<AwaitMachineEndCommand, MachineEntered>();
}

} // namespace brisnel
