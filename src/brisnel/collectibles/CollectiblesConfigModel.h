#pragma once

#include "platform/core/Class.h"
#include "proto/BrisnelConfig.h"
#include "proto/CollectiblesConfig.h"

#include <memory>
#include <string_view>

namespace brisnel {

/// The rules of the collections: what belongs to a machine's set, and which cards its packs deal. There are none until
/// the configuration has arrived.
class CollectiblesConfigModel : public Described<CollectiblesConfigModel, Object> {
public:
    using Cards = std::vector<proto::CollectiblesCardConfig>;

    /// The catalogue says what rewards are worth at each level.
    void initWithConfig(std::shared_ptr<const proto::CollectiblesConfig> config,
                        std::shared_ptr<const proto::BrisnelConfig> catalogue);

    const std::vector<proto::CollectiblesSlotConfig>& slots() const { return _config->slotConfigs; }
    /// None when the machine has no collection.
    const proto::CollectiblesSlotConfig* getSlot(std::string_view slotId) const;
    /// What a player gathers on a machine who has traded in so many sets of it; the last set comes again and again.
    const proto::CollectiblesSetConfig* getSet(std::string_view slotId, std::uint32_t timesCollected) const;
    /// What a player of that level gets for a set.
    proto::Awards awardOf(const proto::CollectiblesSetConfig& set, std::uint32_t playerLevel) const;

    /// Whether a player of that level can open packs of the machine, whatever they hold.
    bool hasPacks(std::string_view slotId, std::uint32_t playerLevel) const;
    /// The cards of a pack, in the order in which they are dealt. Each is drawn on its own, so one can come twice.
    /// Throws when the machine has no packs for that level.
    Cards getRandomPack(std::string_view slotId, std::uint32_t playerLevel) const;

private:
    using CardType = proto::CollectiblesCardConfig::CollectiblesCardType;

    const proto::CollectiblesCardConfig* getCard(std::string_view cardId) const;
    /// Of each card of the machine, for a place in a pack that takes such cards.
    std::vector<std::uint32_t> weightsFor(const proto::CollectiblesSlotConfig& slot, CardType place,
                                          std::uint32_t playerLevel) const;

    std::shared_ptr<const proto::CollectiblesConfig> _config = std::make_shared<proto::CollectiblesConfig>();
    std::shared_ptr<const proto::BrisnelConfig> _catalogue;
};

} // namespace brisnel
