#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// The events by which bonus games have their state saved.
class MapBonusModeEvents : public platform::Described<MapBonusModeEvents, sorbel::FeatureSetupCommand> {
public:
    void execute() override;

private:
    template <class... Change>
    void saveEach();
};

} // namespace brisnel
