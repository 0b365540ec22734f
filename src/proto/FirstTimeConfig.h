#pragma once

#include "proto/runtime/Message.h"

// What happens when a player meets something for the first time.

namespace proto {

/// The number under which the server keeps whether the event was seen.
struct FirstTimeEventMapping : Message<FirstTimeEventMapping> {
    REQUIRED(uint32, enumValue, 1);
    REQUIRED(string, eventType, 2);
};

struct FirstTimeResult : Message<FirstTimeResult> {
    REQUIRED(string, resultType, 1);
    OPTIONAL(string, data, 2);
};

struct FirstTimeEventItem : Message<FirstTimeEventItem> {
    REQUIRED(string, type, 1);
    REPEATED(FirstTimeResult, results, 2);
};

struct FirstTimeConfig : Message<FirstTimeConfig> {
    REPEATED(FirstTimeEventMapping, enumMap, 1);
    REPEATED(FirstTimeEventItem, events, 2);
};

} // namespace proto
