#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// Tournaments: what each machine shows of its own, and the dialogs about them.
class TournamentsSetupCommand : public platform::Described<TournamentsSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
