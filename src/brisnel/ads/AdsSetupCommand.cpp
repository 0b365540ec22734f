/*
 * Wires up the advertisements: one shared model, the objects that work with it, and the commands
 * that feed them from events.
 */
#include "brisnel/ads/Interstitials.h"
#include "brisnel/ads/LoadBurstlyConfigCommand.h"
#include "brisnel/ads/LobbyBadge.h"
#include "brisnel/common/Features.h"
#include "brisnel/common/events/MachineEvents.h"
#include "brisnel/common/events/StartEvents.h"

namespace brisnel {
namespace {

/// Whoever leaves a machine sees the advertisement that comes then.
class AwaitMachineEndCommand : public Described<AwaitMachineEndCommand, Command> {
public:
    void execute() override { bus().tell(SetNextInterstitial{BurstlyConstants::POST_SLOT_INTERSTITIAL}); }
};

} // namespace

void AdsSetupCommand::execute() {
    // Interstitials and the badge ask this model for their zones, so it is shared before they
    // start.
    share<BurstlySystemModel>();
    start<OfferRewards>();
    start<Interstitials>();
    start<LobbyBadge>();
    on<LoadBurstlyConfigCommand, ConfigIndexLoaded>(CommandMap::Lasting::once);
    // Set on entering, the zone is ready however the player leaves.
    on<AwaitMachineEndCommand, MachineEntered>();
}

} // namespace brisnel
