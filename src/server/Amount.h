#pragma once

#include "proto/Award.h"

#include <algorithm>

namespace server {

/// That of an award that a device reports. Throws a proto::Error for what is no amount.
std::int64_t amountOf(const proto::Award& award);

/// As in the client's wallet, a balance stays within its bounds.
inline void pay(std::int64_t& balance, std::int64_t amount) {
    balance = std::clamp<std::int64_t>(balance + amount, 0, proto::largestBalance);
}

} // namespace server
