#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// Keeps players from a build that the servers no longer know.
class VersionSetupCommand : public platform::Described<VersionSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
