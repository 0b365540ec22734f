#pragma once

#include <cstdint>
#include <string>

namespace brisnel {

/// Numbers and times as people read them.
namespace NumberUtils {

/// A share from 0 to 1 in whole percent, cut down from its first two digits; 0 for what is no share.
std::uint32_t toPercentage(double share);
/// The thousands of bytes, with commas between groups of digits.
std::string toKBString(double bytes);
/// At least two digits, as in a clock.
std::string toDoubleDigitsString(std::uint32_t number);

struct TimeSpan {
    std::uint32_t days;
    std::uint32_t hours;
    std::uint32_t minutes;
    std::uint32_t seconds;
    bool operator==(const TimeSpan&) const = default;
};
/// What a countdown shows. Nothing is left of a time that is over.
TimeSpan getDaysHoursMinutesSecondsFromMilliseconds(double milliseconds);
/// The same with the days among the hours.
TimeSpan getHoursMinutesSecondsFromMilliseconds(double milliseconds);

} // namespace NumberUtils

namespace BigNumberFormatter {

/// A short text for a number that may be large, as in "12K".
std::string format(double number);

} // namespace BigNumberFormatter

} // namespace brisnel
