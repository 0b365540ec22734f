#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// Sets up pick-a-prize.
class ATWPickerSetupCommand : public platform::Described<ATWPickerSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
