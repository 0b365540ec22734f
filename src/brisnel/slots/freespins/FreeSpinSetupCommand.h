#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// The free spins of the machines.
class FreeSpinSetupCommand : public platform::Described<FreeSpinSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
