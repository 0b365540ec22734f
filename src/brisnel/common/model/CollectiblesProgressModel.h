#pragma once

#include "platform/core/Class.h"
#include "platform/core/Signal.h"
#include "proto/CollectiblesConfig.h"
#include "proto/PlayerStats.h"

#include <map>

namespace brisnel {

/// A slot's lucky packs, and how often its set was traded in.
struct CollectibleSlotProgressModel {
    std::string slotId;
    std::uint32_t unopenedPacks = 0;
    std::uint32_t timesCollected = 0;
};

/// The collectible items and the lucky packs that the player has. A count never falls below 0.
class CollectiblesProgressModel : public Described<CollectiblesProgressModel, Object> {
public:
    /// Replaces all that was there.
    void readFromMessage(const proto::CollectiblesProgress& progress);

    std::uint32_t totalUnopenedLuckyPacks() const;
    void addLuckyPacks(const std::string& slotId, std::int32_t count);
    /// Good until the next load.
    CollectibleSlotProgressModel& getCollectibleSlotProgress(const std::string& slotId);
    /// The slots that have packs to open.
    std::vector<CollectibleSlotProgressModel> getNextLuckyPackSlots() const;

    std::uint32_t getCollectibleCount(const std::string& itemId) const;
    /// Adds to the count of an item, and gives the new one.
    std::uint32_t updateCollectibleItem(const std::string& itemId, std::int32_t delta);

    bool isCollectiblesSetComplete(const proto::CollectiblesSetConfig& set) const;
    /// Takes away what was given for the set's award.
    void updateCollectiblesPostTrading(const proto::CollectiblesSetConfig& set);
    /// The diamonds that the missing items cost.
    double calculateProratedCostToComplete(const proto::CollectiblesSetConfig& set) const;
    /// Completes the set, and gives what was missing, by item id.
    std::vector<proto::Award> maxOutCollectibles(const proto::CollectiblesSetConfig& set);

    /// Carries the number of unopened packs.
    Signal<std::uint32_t> totalLuckyPacksUpdated;

private:
    std::map<std::string, std::uint32_t> _itemCounts;
    std::map<std::string, CollectibleSlotProgressModel> _slots;
};

} // namespace brisnel
