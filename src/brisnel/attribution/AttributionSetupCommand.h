#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// Those who measure which advertisements bring players.
class AttributionSetupCommand : public platform::Described<AttributionSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
