#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// The games service of the device, and the ways to its screens.
class GoogleGamesSetupCommand : public platform::Described<GoogleGamesSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
