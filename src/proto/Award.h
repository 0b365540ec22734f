#pragma once

#include "proto/runtime/Message.h"

namespace proto {

/// A quantity that is won, paid or changed: what it is, and the amount as decimal text.
struct Award : Message<Award> {
    REQUIRED(string, name, 1);
    REQUIRED(string, value, 2);
};

} // namespace proto
