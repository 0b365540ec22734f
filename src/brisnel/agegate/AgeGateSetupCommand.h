#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// What a player has to answer before the first machine.
class AgeGateSetupCommand : public platform::Described<AgeGateSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
