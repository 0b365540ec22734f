#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// The slot machines.
class MachineSetupCommand : public platform::Described<MachineSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
