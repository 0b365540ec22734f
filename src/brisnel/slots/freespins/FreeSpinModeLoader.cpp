/*
 * Refuses to load unless the bonus state saved for this screen's slot names the same mode.
 */
#include "brisnel/slots/freespins/FreeSpinModeLoader.h"

#include "platform/runtime/Error.h"

namespace brisnel {

void FreeSpinModeLoader::beforeLoad() {
    const auto& state = Shared<PlayerStatsModel>()->getSlot(screenKey())->bonusModeState;
    if (!state || state->modeId != screenKey())
        throw Error("There are no free spins to play");
    Described::beforeLoad();
}

} // namespace brisnel
