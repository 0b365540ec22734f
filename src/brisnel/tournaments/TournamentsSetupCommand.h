#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// The tournaments on machines.
class TournamentsSetupCommand : public platform::Described<TournamentsSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
