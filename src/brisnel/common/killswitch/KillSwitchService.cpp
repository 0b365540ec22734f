/*
 * Copies the server's feature switches from the bootstrap message into this service, and changes
 * nothing when the message carries no switch configuration.
 */
#include "brisnel/common/killswitch/KillSwitchService.h"

namespace brisnel {

void KillSwitchService::apply(const proto::BootStrapConfig& bootstrap) {
    if (!bootstrap.killSwitchConfig.has())
        return;
    const proto::KillSwitchConfig& switches = *bootstrap.killSwitchConfig;
    orxAuthEnabled = switches.orxAuthEnabled;
    collectiblesEnabled = switches.collectiblesEnabled;
    // A tournamentsEnabled that an earlier answer set to false stays false until an answer names
    // it again.
    const auto takeIfNamed = [](bool& own, const auto& named) { own = named.has() ? *named : own; };
    takeIfNamed(googleGamesBrowserLoginEnabled, switches.googleGamesBrowserLoginEnabled);
    takeIfNamed(tournamentsEnabled, switches.tournamentsEnabled);
    takeIfNamed(questsEnabled, switches.questsEnabled);
}

} // namespace brisnel
