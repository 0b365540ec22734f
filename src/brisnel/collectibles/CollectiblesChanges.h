#pragma once

#include "brisnel/collectibles/CollectiblesConfigModel.h"

namespace proto {
struct CollectiblesChange;
}

namespace brisnel {

// What the server is told of the player's collectibles.

/// The player opens a pack of that machine, which holds these cards.
proto::CollectiblesChange generateOpenPackData(const std::string& slotId, const CollectiblesConfigModel::Cards& cards);
/// Packs of that machine were won.
proto::CollectiblesChange generateSpunCollectibleData(const std::string& slotId, double packs);
/// The player looks at the collection of that machine.
proto::CollectiblesChange generateOpenCollectiblesData(const std::string& slotId, std::uint32_t timesCollected);
/// The items that a set lacked were bought.
proto::CollectiblesChange generateCompleteCollectiblesData(const std::string& slotId, std::uint32_t timesCollected,
                                                           proto::Awards items, double diamonds);
/// A set was traded in for its awards.
proto::CollectiblesChange generateTradeInData(const std::string& slotId, const proto::CollectiblesSetConfig& set);

} // namespace brisnel
