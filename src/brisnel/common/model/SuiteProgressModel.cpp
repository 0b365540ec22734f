/*
 * Searches a suite's slots, which have to be in the order of their unlocking, for the next goal
 * and the latest full meter.
 */
#include "brisnel/common/model/SuiteProgressModel.h"

#include <algorithm>

namespace brisnel {

std::shared_ptr<SlotModel> SuiteProgressModel::getNextSlotToBeUnlocked() const {
    const auto found = std::ranges::find_if(slots, [](const auto& slot) { return !slot->isUnlocked(); });
    return found == slots.end() ? nullptr : *found;
}

// Searches from the end, so the furthest full meter wins.
std::shared_ptr<SlotModel> SuiteProgressModel::getRecentProgressUnlockedSlot() const {
    const auto found =
        std::find_if(slots.rbegin(), slots.rend(), [](const auto& slot) { return slot->isStarsProgressComplete(); });
    return found == slots.rend() ? nullptr : *found;
}

} // namespace brisnel
