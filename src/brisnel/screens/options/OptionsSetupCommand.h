#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// What the player can set, and the web pages that lie behind it.
class OptionsSetupCommand : public platform::Described<OptionsSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
