#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// What the player has achieved, which the games service of the device keeps.
class AchievementsSetupCommand : public platform::Described<AchievementsSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
