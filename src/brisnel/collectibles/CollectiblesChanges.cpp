/*
 * Builds the records of what changes in a player's collectibles, without changing any model. Gains
 * are positive amounts and losses negative ones, kept apart as wallet, packs and items. AwardSums
 * merges several awards into one amount per name, and telemetry is added where the action is to be
 * logged.
 */
#include "brisnel/collectibles/CollectiblesChanges.h"

#include "brisnel/common/Awards.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/ValueVerifiers.h"
#include "proto/SaveChange.h"

#include <cmath>
#include <map>

namespace brisnel {
namespace {

using namespace CommonIdentifiers;

/// Adds up what several awards give.
class AwardSums {
public:
    void add(const proto::Award& award) {
        constexpr int errorId = 4;
        if (award.name == AWARD_COLLECTIBLE) {
            // The award's value is the id of the item here, and each such award counts as one
            // piece. Awards of other kinds than these and the three currencies are passed over.
            ++_items[award.value];
        } else if (award.name == AWARD_COINS || award.name == AWARD_DIAMONDS || award.name == AWARD_XP) {
            double& sum = _currencies[award.name];
            // Fractions are dropped from each award before adding, so 2.7 and 2.7 give 4 and not
            // 5. The check gets the new total, not just the part that was added.
            sum = CurrencyVerifier::validateCurrencyDelta(sum + std::trunc(amountOf(award)),
                                                          CurrencyVerifier::Delta::coins, errorId);
        }
    }

    proto::Awards currencies() const { return toAwards(_currencies); }
    proto::Awards items() const { return toAwards(_items); }

private:
    using Sums = std::map<std::string, double>;

    static proto::Awards toAwards(const Sums& sums) {
        proto::Awards awards;
        // The map is sorted by name, so equal sums give the same order of awards whatever order
        // they were added in.
        for (const auto& [name, amount] : sums)
            awards.push_back(toAward(name, amount));
        return awards;
    }

    Sums _currencies;
    Sums _items;
};

} // namespace

proto::CollectiblesChange generateOpenPackData(const std::string& slotId, const CollectiblesConfigModel::Cards& cards) {
    // Two cards with item "a" and one with 500 coins give 2 of "a", 500 coins and one pack less.
    // Each card must have an award, as it is dereferenced unchecked.
    AwardSums sums;
    for (const proto::CollectiblesCardConfig& card : cards)
        sums.add(*card.award);
    return {.walletDeltas = sums.currencies(),
            .luckyPackDeltas = {toAward(slotId, -1)},
            .collectibleItemAwardDeltas = sums.items()};
}

proto::CollectiblesChange generateSpunCollectibleData(const std::string& slotId, double packs) {
    return {.luckyPackDeltas = {toAward(slotId, packs)}};
}

proto::CollectiblesChange generateOpenCollectiblesData(const std::string& slotId, std::uint32_t timesCollected) {
    // Looking changes no balance, so this has telemetry only.
    return {.telemetry = {{.name = "event", .value = "openCollectibles"},
                          {.name = "pack", .value = slotId},
                          {.name = "timesCollected", .value = std::to_string(timesCollected)}}};
}

proto::CollectiblesChange generateCompleteCollectiblesData(const std::string& slotId, std::uint32_t timesCollected,
                                                           proto::Awards items, double diamonds) {
    // The amounts are passed on with the sign they come with, so the caller settles what is added
    // and what is taken.
    return {.walletDeltas = {toAward(AWARD_DIAMONDS, diamonds)},
            .collectibleItemAwardDeltas = std::move(items),
            .telemetry = {{.name = "event", .value = "collectiblesCompletedCollectibles"},
                          {.name = "pack", .value = slotId},
                          {.name = "timesCollected", .value = std::to_string(timesCollected)}}};
}

proto::CollectiblesChange generateTradeInData(const std::string& slotId, const proto::CollectiblesSetConfig& set) {
    AwardSums sums;
    for (const proto::Award& award : set.award)
        sums.add(award);
    proto::Awards items;
    for (const proto::CollectiblesItemReq& item : set.reqs)
        items.push_back(toAward(*item.collectibleId, -double(item.count)));
    return {.walletDeltas = sums.currencies(),
            .collectibleItemAwardDeltas = std::move(items),
            .collectedSlotId = slotId,
            .telemetry = {{.name = "event", .value = "tradeCollectibles"}, {.name = "pack", .value = slotId}}};
}

} // namespace brisnel
