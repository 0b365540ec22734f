#pragma once

#include "platform/core/Class.h"
#include "proto/Bootstrap.h"

namespace brisnel {

/// The features that the server can switch off. All are on until its first answer has come.
struct KillSwitchService : public Described<KillSwitchService, Object> {
    bool orxAuthEnabled = true;
    bool collectiblesEnabled = true;
    bool googleGamesBrowserLoginEnabled = true;
    bool tournamentsEnabled = true;
    bool questsEnabled = true;

    /// The first two are off when the server speaks of switches and doesn't name them; the others stay.
    void apply(const proto::BootStrapConfig& bootstrap) {
        if (!bootstrap.killSwitchConfig.has())
            return;
        const proto::KillSwitchConfig& switches = *bootstrap.killSwitchConfig;
        orxAuthEnabled = switches.orxAuthEnabled;
        collectiblesEnabled = switches.collectiblesEnabled;
        const auto takeIfNamed = [](bool& own, const auto& named) { own = named.has() ? *named : own; };
        takeIfNamed(googleGamesBrowserLoginEnabled, switches.googleGamesBrowserLoginEnabled);
        takeIfNamed(tournamentsEnabled, switches.tournamentsEnabled);
        takeIfNamed(questsEnabled, switches.questsEnabled);
    }
};

} // namespace brisnel
