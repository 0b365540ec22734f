#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// The screens that show what the framework can do. One of them is the home screen, until there is a lobby.
class ShowcaseSetupCommand : public platform::Described<ShowcaseSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
