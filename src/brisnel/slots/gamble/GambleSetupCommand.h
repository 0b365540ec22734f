#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// The player can stake the win of a spin on chests.
class GambleSetupCommand : public platform::Described<GambleSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
