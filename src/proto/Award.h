#pragma once

#include "proto/runtime/Message.h"

namespace proto {

/// A quantity that is won, paid or changed: what it is, and the amount as decimal text.
struct Award : Message<Award> {
    REQUIRED(string, name, 1);
    REQUIRED(string, value, 2);
};

using Awards = std::vector<Award>;

/// In hundredths.
inline Award coins(int64 amount) {
    return {.name = "coins", .value = std::to_string(amount)};
}
inline Award diamonds(int64 amount) {
    return {.name = "diamonds", .value = std::to_string(amount)};
}
inline Award xp(int64 amount) {
    return {.name = "xp", .value = std::to_string(amount)};
}

} // namespace proto
