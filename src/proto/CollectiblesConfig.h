#pragma once

#include "proto/Award.h"

// Which items a slot's collection consists of, and what they are worth.

namespace proto {

struct CollectiblesItemReq : Message<CollectiblesItemReq> {
    OPTIONAL(string, collectibleId, 1);
    OPTIONAL(uint32, count, 2);
    /// What one of the item counts for in the price of completing the set.
    OPTIONAL(uint32, weight, 3);
};

struct CollectiblesSetConfig : Message<CollectiblesSetConfig> {
    /// Applies from that many collected sets on.
    OPTIONAL(uint32, level, 1);
    /// In diamonds, for one who has none of the items.
    OPTIONAL(uint32, costToComplete, 2);
    REPEATED(CollectiblesItemReq, reqs, 3);
    REPEATED(Award, award, 4);
};

} // namespace proto
