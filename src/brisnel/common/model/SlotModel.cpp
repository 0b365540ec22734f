/*
 * Keeps a slot's lock and saved bonus game and works out its star meter from the player's level; a
 * suite searches its slots by these states.
 */
#include "brisnel/common/model/SlotModel.h"

#include "platform/core/Log.h"

#include <algorithm>

namespace brisnel {

// Listeners of slotUnlocked run before the flag changes, those of lockStateUpdated after it.
// Locking a slot again sends only the latter.
void SlotModel::setUnlocked(bool isUnlocked) {
    if (isUnlocked && !_isUnlocked) {
        slotUnlocked.dispatch(id);
        isNew = true;
    }
    _isUnlocked = isUnlocked;
    lockStateUpdated.dispatch();
}

void SlotModel::forgetPlayer() {
    _isUnlocked = persisted = isNew = false;
    xpLevelOnSlotExit = -1;
    bonusModeState = nullptr;
    lastBonusCoins = 0;
}

void SlotModel::readFromMessage(const proto::SlotMachine& slot) {
    isNew = slot.newSlot;
    // Leaves an earlier bonus game in place, so forgetPlayer has to come first when a new load is
    // read.
    if (!slot.bonusModeState.has())
        return;
    bonusModeState = std::make_shared<BonusModeStateData>();
    if (!BonusStateHelper::fromProto(*bonusModeState, *slot.bonusModeState)) {
        logWarn("The saved bonus game of {0} can't be read", id);
        bonusModeState = nullptr;
    }
}

std::uint32_t SlotModel::starsAtLevel(std::uint32_t level) const {
    const std::uint32_t start = previous ? previous->unlockAtLevel : unlockAtLevel;
    if (level >= unlockAtLevel)
        return totalProgress;
    // Also keeps the division below from a zero divisor and totalProgress - 1 from wrapping.
    if (level < start || slotLevelValue == 0 || totalProgress == 0)
        return 0;
    // From a slot at level 5 to one at 8 with 3 stars, level 7 has gained 2 and lights 2 * 3 / 3 =
    // 2.
    const std::uint32_t gained = start <= 1 ? level : level - start;
    // The last one comes with the slot, however many levels the others stand for.
    return std::min(gained * totalProgress / slotLevelValue, totalProgress - 1);
}

std::shared_ptr<SlotModel> SuiteProgressModel::getNextSlotToBeUnlocked() const {
    const auto found = std::ranges::find_if(slots, [](const auto& slot) { return !slot->isUnlocked(); });
    return found == slots.end() ? nullptr : *found;
}

std::shared_ptr<SlotModel> SuiteProgressModel::getRecentProgressUnlockedSlot() const {
    const auto found =
        std::find_if(slots.rbegin(), slots.rend(), [](const auto& slot) { return slot->isStarsProgressComplete(); });
    return found == slots.rend() ? nullptr : *found;
}

} // namespace brisnel
