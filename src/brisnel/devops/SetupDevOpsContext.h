#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// What is there for developers alone, when the options ask for it.
class SetupDevOpsContext : public platform::Described<SetupDevOpsContext, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
