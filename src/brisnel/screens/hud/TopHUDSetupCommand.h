#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// The bar over lobbies and machines.
class TopHUDSetupCommand : public platform::Described<TopHUDSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
