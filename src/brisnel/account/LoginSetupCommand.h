#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// Accounts of other networks, by which the player comes to the same account of the game on every device.
class LoginSetupCommand : public platform::Described<LoginSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
