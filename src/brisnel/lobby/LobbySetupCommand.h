#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// The lobbies of the suites, and the way from there into a machine.
class LobbySetupCommand : public platform::Described<LobbySetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
