#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// Measures how fast the game runs on the player's device.
class ProfilerSetupCommand : public platform::Described<ProfilerSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
