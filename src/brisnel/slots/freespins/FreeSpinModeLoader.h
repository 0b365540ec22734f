#pragma once

#include "brisnel/slots/machine/MachineModeLoader.h"

namespace brisnel {

/// Loads a machine's free spins, whose dialogs and bonus games are those of the machine.
class FreeSpinModeLoader : public Described<FreeSpinModeLoader, MachineModeLoader> {
public:
    /// Throws when the player has no free spins here, before the machine is left.
    void beforeLoad() override {
        const auto& state = Shared<PlayerStatsModel>()->getSlot(screenKey())->bonusModeState;
        if (!state || state->modeId != screenKey())
            throw Error("There are no free spins to play");
        Described::beforeLoad();
    }

protected:
    void loadAdditionalConfigurations() override {}
};

} // namespace brisnel
