#include "proto/Amount.h"

#include <charconv>
#include <cmath>

namespace proto {

int64 sumOf(const Award& award) {
    double amount = 0;
    const char* const end = award.value.data() + award.value.size();
    const auto result = std::from_chars(award.value.data(), end, amount);
    if (result.ec != std::errc() || result.ptr != end || !std::isfinite(amount))
        throw Error("Bad data format: '" + award.value + "' is no amount.");
    return std::llround(std::clamp(amount, -double(largestBalance), double(largestBalance)));
}

} // namespace proto
