#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// Links that lead into the game.
class DeepLinksSetupCommand : public platform::Described<DeepLinksSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
