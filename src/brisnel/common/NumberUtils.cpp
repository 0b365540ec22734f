#include "brisnel/common/NumberUtils.h"

#include "sorbel/core/Numbers.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace brisnel {

std::uint32_t NumberUtils::toPercentage(double share) {
    if (!(share >= 0 && share <= 1))
        return 0;
    // Decimal digits, of which 0.29 is a little less as a number.
    constexpr double less = 1e-9;
    return static_cast<std::uint32_t>(std::stod(fmt::format("{:.1e}", share)) * 100 + less);
}

std::string NumberUtils::toKBString(double bytes) {
    return sorbel::groupDigits(std::llround(bytes / 1000));
}

std::string NumberUtils::toDoubleDigitsString(std::uint32_t number) {
    return fmt::format("{:02}", number);
}

NumberUtils::TimeSpan NumberUtils::getDaysHoursMinutesSecondsFromMilliseconds(double milliseconds) {
    TimeSpan span = getHoursMinutesSecondsFromMilliseconds(milliseconds);
    span.days = span.hours / 24;
    span.hours %= 24;
    return span;
}

NumberUtils::TimeSpan NumberUtils::getHoursMinutesSecondsFromMilliseconds(double milliseconds) {
    const auto seconds = static_cast<std::uint64_t>(std::max(milliseconds, 0.0) / 1000);
    return {.days = 0,
            .hours = static_cast<std::uint32_t>(seconds / 3600),
            .minutes = static_cast<std::uint32_t>(seconds / 60 % 60),
            .seconds = static_cast<std::uint32_t>(seconds % 60)};
}

} // namespace brisnel
