/*
 * Keeps counts of items and packs in two maps, loaded together from the player's progress and then
 * changed in place. Set requirements are compared with the item counts to tell whether a set is
 * complete, what completing it costs, and what a trade uses up. Loading and addLuckyPacks announce
 * the new pack total; item changes send no signal.
 */
#include "brisnel/common/model/CollectiblesProgressModel.h"

#include "platform/core/Find.h"

#include <algorithm>
#include <cmath>

namespace brisnel {
namespace {

// The sum is made in 64 bits, so it can go below 0 before it is raised: 3 and -5 give -2, stored
// as 0.
void add(std::uint32_t& count, std::int64_t delta) {
    count = static_cast<std::uint32_t>(std::max<std::int64_t>(0, count + delta));
}

} // namespace

void CollectiblesProgressModel::readFromMessage(const proto::CollectiblesProgress& progress) {
    _itemCounts.clear();
    for (const proto::CollectiblesItem& item : progress.items)
        _itemCounts[item.itemId] = item.count;
    _slots.clear();
    for (const proto::CollectiblesSlotStatus& slot : progress.slotStatus)
        _slots[slot.slotId] = {slot.slotId, slot.unopenedPacks, slot.timesCollected};
    // Sent after both maps are filled, so that listeners who ask back see the new state.
    totalLuckyPacksUpdated.dispatch(totalUnopenedLuckyPacks());
}

std::uint32_t CollectiblesProgressModel::totalUnopenedLuckyPacks() const {
    std::uint32_t total = 0;
    for (const auto& [id, slot] : _slots)
        total += slot.unopenedPacks;
    return total;
}

void CollectiblesProgressModel::addLuckyPacks(const std::string& slotId, std::int32_t count) {
    add(getCollectibleSlotProgress(slotId).unopenedPacks, count);
    totalLuckyPacksUpdated.dispatch(totalUnopenedLuckyPacks());
}

// An unknown slot gets an entry with zero counts. Changing the packs through this reference sends
// no signal; addLuckyPacks does.
CollectibleSlotProgressModel& CollectiblesProgressModel::getCollectibleSlotProgress(const std::string& slotId) {
    return _slots.try_emplace(slotId, CollectibleSlotProgressModel{slotId}).first->second;
}

std::vector<CollectibleSlotProgressModel> CollectiblesProgressModel::getNextLuckyPackSlots() const {
    std::vector<CollectibleSlotProgressModel> slots;
    for (const auto& [id, slot] : _slots)
        if (slot.unopenedPacks > 0)
            slots.push_back(slot);
    return slots;
}

std::uint32_t CollectiblesProgressModel::getCollectibleCount(const std::string& itemId) const {
    return valueIn(_itemCounts, itemId);
}

std::uint32_t CollectiblesProgressModel::updateCollectibleItem(const std::string& itemId, std::int32_t delta) {
    std::uint32_t& count = _itemCounts[itemId];
    add(count, delta);
    return count;
}

// A set without requirements is complete.
bool CollectiblesProgressModel::isCollectiblesSetComplete(const proto::CollectiblesSetConfig& set) const {
    return std::ranges::all_of(set.reqs, [this](const proto::CollectiblesItemReq& item) {
        return getCollectibleCount(item.collectibleId) >= item.count;
    });
}

void CollectiblesProgressModel::updateCollectiblesPostTrading(const proto::CollectiblesSetConfig& set) {
    // Widened before the minus, since negating an unsigned count would wrap. Surplus stays: 5
    // owned and 3 required leave 2.
    for (const proto::CollectiblesItemReq& item : set.reqs)
        add(_itemCounts[item.collectibleId], -std::int64_t(item.count));
}

double CollectiblesProgressModel::calculateProratedCostToComplete(const proto::CollectiblesSetConfig& set) const {
    // Needed for complete sets whose weights are all 0, which would otherwise cost the full price
    // below.
    if (isCollectiblesSetComplete(set))
        return 0;
    double totalWeight = 0;
    double ownedWeight = 0;
    for (const proto::CollectiblesItemReq& item : set.reqs) {
        const double weight = item.weight;
        totalWeight += weight * item.count;
        // Capped at the requirement, so that spare copies of one item don't pay for another.
        ownedWeight += weight * std::min<std::uint32_t>(getCollectibleCount(item.collectibleId), item.count);
    }
    // The quotient comes first: it decides which way a whole price is rounded.
    const double cost = set.costToComplete;
    // Rounding the discount down rounds a whole price up: at cost 50 with 1 of 3 weights owned,
    // 16.67 becomes 16, and 34 remains. A total weight of 0 would divide by zero.
    return totalWeight == 0 ? cost : cost - std::floor(cost * (ownedWeight / totalWeight));
}

std::vector<proto::Award> CollectiblesProgressModel::maxOutCollectibles(const proto::CollectiblesSetConfig& set) {
    std::vector<proto::Award> missing;
    for (const proto::CollectiblesItemReq& item : set.reqs) {
        std::uint32_t& count = _itemCounts[item.collectibleId];
        if (count >= item.count)
            continue;
        // Worked out before the count is raised: 2 of 5 gives an award of "3".
        missing.push_back({.name = item.collectibleId, .value = std::to_string(item.count - count)});
        count = item.count;
    }
    return missing;
}

} // namespace brisnel
