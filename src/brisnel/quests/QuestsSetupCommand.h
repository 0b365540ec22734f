#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// What the player is asked to do, and the rewards for it.
class QuestsSetupCommand : public platform::Described<QuestsSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
