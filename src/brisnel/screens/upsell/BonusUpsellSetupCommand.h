#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// The offer to try a bonus game again.
class BonusUpsellSetupCommand : public platform::Described<BonusUpsellSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
