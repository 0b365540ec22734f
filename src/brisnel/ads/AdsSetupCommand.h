#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// The advertisements between two screens.
class AdsSetupCommand : public platform::Described<AdsSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
