/*
 * Turns steps of the presentation into events and calls on the machine's view. The actions for
 * experience, free spins and bonus games gather sums or configured texts into a record and send it
 * once from start(). The end of the sequence works differently: it is checked on every tick until
 * no wild is growing.
 */
#include "brisnel/slots/action/FlowActions.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/slots/machine/MachineModeView.h"

namespace brisnel {

void UpdateXPBalanceAction::start() {
    constexpr std::uint32_t shownMs = 1000;
    double points = 0;
    for (const WinningCombination* const win : flag("grandTotal") ? allWinsOfSpin() : wins())
        points += sumOf(*win, CommonIdentifiers::AWARD_XP);
    // Wins of 20 and 30 points add up to 50 and hold the presentation for a second. Without points
    // the action takes no time, but the event is still sent, with 0.
    setDuration(points == 0 ? 0 : shownMs);
    view().triggerEvent(UPDATE_XP_BALANCE, record({{"points", points}}));
}

void FreeSpinAwardAction::start() {
    // Award sums are floating point, while the event carries a whole number; a fraction would be
    // cut off.
    const auto count = static_cast<std::int64_t>(getTotalAward(CommonIdentifiers::AWARD_FREESPINS));
    view().triggerEvent(ACTION_EVENT, record({{"freeSpinMode", text("freeSpinMode")},
                                              {"freeSpinAwardCount", count},
                                              {"freeSpinPopupMode", text("freeSpinPopupMode")}}));
}

void CancelAutospinAction::start() {
    view().cancelAutospin();
}

void PostSpinSequenceAction::onTick(std::uint32_t deltaMs) {
    Described::onTick(deltaMs);
    // start() already runs this check, so the sequence can end without waiting for a tick. A stop
    // ends it even while wilds are growing.
    if (!_hasEnded && (isStopped() || !view().isWildGrowing())) {
        // Set before the call, so the view is told once, even if ticks go on for the rest of the
        // duration or one arrives during the call.
        _hasEnded = true;
        view().onSpinSequenceDone();
    }
}

void BonusModeTransitionAction::start() {
    // Sent even without a result, as an empty list, so the record has the same keys in either
    // case.
    const auto reelPositions = std::make_shared<List>();
    if (subject().result)
        for (const std::uint32_t position : subject().result->reelPositions)
            reelPositions->values.emplace_back(position);
    view().triggerEvent(ACTION_EVENT, record({{"mode", text("mode")},
                                              {"type", text("type")},
                                              {"suiteId", text("suite")},
                                              {"machineId", view().slotConfig().id},
                                              {"betLevel", subject().betLevel},
                                              {"reelPositions", reelPositions},
                                              {"library", text("library")},
                                              {"audioPack", text("audioPack")},
                                              {"viewConfigClass", text("viewConfigClass")}}));
}

} // namespace brisnel
