#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// Messages that the device shows while nobody plays.
class PushSetupCommand : public platform::Described<PushSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
