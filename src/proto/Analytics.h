#pragma once

#include "proto/runtime/Message.h"

namespace proto {

/// An event that tells how the game is played; its data is JSON.
struct AnalyticsChange : Message<AnalyticsChange> {
    OPTIONAL(string, eventId, 1);
    OPTIONAL(string, eventData, 2);
};

struct AnalyticsChanges : Message<AnalyticsChanges> {
    REPEATED(AnalyticsChange, changes, 1);
};

} // namespace proto
