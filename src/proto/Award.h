#pragma once

#include "proto/runtime/Message.h"

#include <string_view>

namespace proto {

/// A quantity that is won, paid or changed: what it is, and the amount as decimal text.
struct Award : Message<Award> {
    REQUIRED(string, name, 1);
    REQUIRED(string, value, 2);
};

using Awards = std::vector<Award>;

// What the game, the server and the tools call the currencies.
inline constexpr const char* coinsName = "coins";
inline constexpr const char* diamondsName = "diamonds";
inline constexpr const char* xpName = "xp";

/// Coins are counted in hundredths everywhere: this is a whole one.
inline constexpr int64 coin = 100;
/// The largest balance of any currency. Up to it, a double holds every whole number.
inline constexpr int64 largestBalance = 999'999'999'999'999;

/// What players call one of that currency.
constexpr int64 unitOf(std::string_view currency) {
    return currency == coinsName ? coin : 1;
}

inline Award coins(int64 hundredths) {
    return {.name = coinsName, .value = std::to_string(hundredths)};
}
inline Award diamonds(int64 amount) {
    return {.name = diamondsName, .value = std::to_string(amount)};
}
inline Award xp(int64 amount) {
    return {.name = xpName, .value = std::to_string(amount)};
}

} // namespace proto
