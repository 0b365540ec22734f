#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// The keys that only these devices have.
class AndroidSetupCommand : public platform::Described<AndroidSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
