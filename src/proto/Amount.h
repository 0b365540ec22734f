#pragma once

#include "proto/Award.h"

#include <algorithm>
#include <optional>

namespace proto {

/// The number that the whole text is; none for any other text. The packer, the game and the server read amounts by it.
std::optional<double> toNumber(std::string_view text);

/// The amount of an award that a device reports. Throws an Error for what is no amount.
int64 sumOf(const Award& award);

/// As in the client's wallet, a balance stays within its bounds.
inline void pay(int64& balance, int64 amount) {
    balance = std::clamp<int64>(balance + amount, 0, largestBalance);
}

} // namespace proto
