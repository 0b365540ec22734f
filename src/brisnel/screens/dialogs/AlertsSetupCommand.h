#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// The alerts of the game itself. Those of the operating system are there before, for what goes wrong at the start.
class AlertsSetupCommand : public platform::Described<AlertsSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
