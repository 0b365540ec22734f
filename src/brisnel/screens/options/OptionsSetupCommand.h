#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// The menu with all that it leads to, and web pages for whoever has one to show.
class OptionsSetupCommand : public platform::Described<OptionsSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
