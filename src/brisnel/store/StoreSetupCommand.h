#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// The store of coins and diamonds, and what waits there of earlier purchases.
class StoreSetupCommand : public platform::Described<StoreSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
