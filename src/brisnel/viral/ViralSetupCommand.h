#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// What the game asks of its players: to rate it, to like its page, or to tell what could be better.
class ViralSetupCommand : public platform::Described<ViralSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
