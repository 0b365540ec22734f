#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// The collections of cards, which come in lucky packs.
class CollectiblesSetupCommand : public platform::Described<CollectiblesSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
