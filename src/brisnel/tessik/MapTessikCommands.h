#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// Has the identity checked when the servers can be used.
class MapTessikCommands : public platform::Described<MapTessikCommands, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
