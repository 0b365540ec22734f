#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// The raining money, a bonus game of some machines.
class RainMoneySetupCommand : public platform::Described<RainMoneySetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
