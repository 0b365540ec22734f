/*
 * Turns shares, sizes, times and large numbers into what the player reads. The functions keep no
 * state, but the formatter of big numbers takes its texts from the current TextLocalizer, which
 * must exist by then.
 */
#include "brisnel/common/NumberUtils.h"

#include "sorbel/core/Numbers.h"
#include "sorbel/core/TextLocalizer.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace brisnel {

std::uint32_t NumberUtils::toPercentage(double share) {
    // Written as a negation so that NaN, for which each comparison is false, gives 0 as well.
    if (!(share >= 0 && share <= 1))
        return 0;
    // Decimal digits, of which 0.29 is a little less as a number.
    constexpr double less = 1e-9;
    // The format rounds to two significant digits, and the cast then drops the fraction: 0.286
    // becomes 0.29 and 29, 0.0256 becomes 0.026 and 2. Without the small addition, 0.29 * 100
    // would be cut to 28.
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
    // The days come out of the total hours, so they are taken before the hours are reduced:
    // 90,061,000 ms are 25 hours, 1 minute and 1 second, hence 1 day and 1 hour.
    span.days = span.hours / 24;
    span.hours %= 24;
    return span;
}

NumberUtils::TimeSpan NumberUtils::getHoursMinutesSecondsFromMilliseconds(double milliseconds) {
    // A negative time counts as 0, and a begun second is dropped: 1999 ms are 1 second.
    const auto seconds = static_cast<std::uint64_t>(std::max(milliseconds, 0.0) / 1000);
    return {.days = 0,
            .hours = static_cast<std::uint32_t>(seconds / 3600),
            .minutes = static_cast<std::uint32_t>(seconds / 60 % 60),
            .seconds = static_cast<std::uint32_t>(seconds % 60)};
}

std::string BigNumberFormatter::format(double number) {
    const TextLocalizer& texts = *TextLocalizer::current();
    const auto inUnits = [&](double unit, const char* textId, const char* parameter) {
        return texts.getTextWithNamedParameters(textId, {{parameter, std::floor(number / unit)}});
    };
    // The largest unit is tried first. Units are cut down, not rounded, so 1,999,999 shows 1
    // million.
    if (number >= 1e9)
        return inUnits(1e9, "big_number_billions_abbr", "billions");
    if (number >= 1e6)
        return inUnits(1e6, "big_number_millions_abbr", "millions");
    // Exactly 10,000 is still written in full; 10,001 shows 10 thousands. Negative numbers reach
    // the last line whatever their size.
    if (number > 10'000)
        return inUnits(1e3, "big_number_thousands_abbr", "thousands");
    return texts.getTextForInt(static_cast<std::int64_t>(number));
}

} // namespace brisnel
