/*
 * Parses amounts strictly and turns those of awards into whole numbers within the bounds of a
 * balance.
 */
#include "proto/Amount.h"

#include <charconv>
#include <cmath>

namespace proto {

std::optional<double> toNumber(std::string_view text) {
    double number = 0;
    const char* const end = text.data() + text.size();
    const auto [rest, error] = std::from_chars(text.data(), end, number);
    // Refuses leftover text, as in "5 coins", and the "inf" and "nan" that from_chars accepts.
    if (error != std::errc() || rest != end || !std::isfinite(number))
        return {};
    return number;
}

int64 sumOf(const Award& award) {
    const std::optional<double> amount = toNumber(award.value);
    if (!amount)
        throw Error("Bad data format: '" + award.value + "' is no amount.");
    // Clamping first keeps llround within int64; "2.5" gives 3.
    return std::llround(std::clamp(*amount, -double(largestBalance), double(largestBalance)));
}

} // namespace proto
