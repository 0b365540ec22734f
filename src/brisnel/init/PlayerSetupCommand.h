#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// Shares the models of the player and of what can be played. The start fills them.
class PlayerSetupCommand : public platform::Described<PlayerSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
