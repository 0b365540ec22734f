#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// Coins that the player can collect every few hours.
class TimedBonusSetupCommand : public platform::Described<TimedBonusSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
