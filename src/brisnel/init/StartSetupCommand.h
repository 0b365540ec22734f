#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// Maps the links of the start, each of which ends with the event that runs the next.
class StartSetupCommand : public platform::Described<StartSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
