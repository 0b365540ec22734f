#pragma once

#include "brisnel/common/events/StoreEvents.h"
#include "proto/Award.h"

#include <vector>

namespace brisnel {

/// How a purchase has ended.
struct PurchaseEnd {
    PurchaseOutcome outcome;
    /// As the device's store calls the product; empty for the one that the player was being asked about.
    std::string productId;
    /// The coins and diamonds that the game server has credited.
    std::vector<proto::Award> money;

    bool isCredited() const {
        return outcome == PurchaseOutcome::credited || outcome == PurchaseOutcome::creditedBefore;
    }
};

} // namespace brisnel
