#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// The back key, where the device has one.
class AndroidSetupCommand : public platform::Described<AndroidSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
