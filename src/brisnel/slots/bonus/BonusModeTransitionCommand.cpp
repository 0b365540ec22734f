/*
 * Holds the shared steps by which a game's own transition gets from machine to bonus: guarded
 * work, the saved state and the change of screen.
 */
#include "brisnel/slots/bonus/BonusModeTransitionCommand.h"

#include "brisnel/common/events/DirectionConstants.h"
#include "brisnel/slots/bonus/BonusChanges.h"
#include "platform/core/Log.h"

namespace brisnel {

// Wraps both the request for a configuration and the callback that gets it, since a callback that
// runs later is outside the first try block. An exception derived from std::exception becomes a
// log entry and BonusGameFailed.
void BonusModeTransitionCommand::attempt(const std::function<void()>& work) {
    try {
        work();
    } catch (const std::exception& error) {
        logError("The bonus mode {} can't begin: {}", request.destModeId, error.what());
        bus().tell(BonusGameFailed{});
    }
}

std::shared_ptr<BonusModeStateData> BonusModeTransitionCommand::enterBonus(Data data) {
    const auto state = std::make_shared<BonusModeStateData>(BonusModeStateData{.modeId = request.destModeId,
                                                                               .reelPositions = request.reelPositions,
                                                                               .betLevel = request.betLevel,
                                                                               .data = std::move(data)});
    // Must come before BonusEntry is told, because whoever saves the entry reads the state from
    // this slot.
    stats->getSlot(request.srcModeId)->bonusModeState = state;
    bus().tell(BonusEntry{request.destModeId});
    return state;
}

/// A player who has left the machine meanwhile finds the game when coming back.
void BonusModeTransitionCommand::goToBonus(std::shared_ptr<TransitionDialogView> intro) {
    if (_navigation->getCurrentScreenKey() == request.srcModeId)
        _navigation->goToScreen(
            {request.srcModeId, DirectionConstants::FROM_BASE_MODE_TO_BONUS_MODE, request.destModeId},
            std::move(intro));
}

} // namespace brisnel
