#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// The player's account at Facebook, and what friends see and are told there.
class FacebookSetupCommand : public platform::Described<FacebookSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
