#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// What leads the player out of the game, for its sake.
class ViralSetupCommand : public platform::Described<ViralSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
