#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// How a machine is played: the spins, what presents them, and the pay table.
class SpinSetupCommand : public platform::Described<SpinSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
