#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// What the game tells of how it is played.
class AnalyticsSetupCommand : public platform::Described<AnalyticsSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
