#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// What a new player is shown.
class TutorialSetupCommand : public platform::Described<TutorialSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
