#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// Keeps the player from touching anything for a while.
class CoverSetupCommand : public platform::Described<CoverSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
