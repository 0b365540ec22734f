#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// The wheel of the day.
class DailyBonusSetupCommand : public platform::Described<DailyBonusSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
