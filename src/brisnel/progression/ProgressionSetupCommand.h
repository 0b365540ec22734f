#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// The way of a player from level to level: experience, the machines that it unlocks, and the dialogs that tell of it.
class ProgressionSetupCommand : public platform::Described<ProgressionSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
