#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// Shares what records and saves the player's changes.
class MapSaveCommands : public platform::Described<MapSaveCommands, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
