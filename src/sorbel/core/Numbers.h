#pragma once

#include <cstdint>
#include <limits>
#include <string>
#include <string_view>

namespace sorbel {

constexpr double notANumber = std::numeric_limits<double>::quiet_NaN();

/// A real number as a 32-bit integer, defined for all of them: the fraction is cut off, what is too large wraps, and
/// infinity and not-a-number give 0.
std::uint32_t toUint32(double value);
std::int32_t toInt32(double value);

/// The number that the whole text is, blanks at its ends aside: decimal, or hexadecimal after "0x". 0 for an empty
/// text, not-a-number for any other that isn't one.
double parseNumber(std::string_view text);
/// The decimal number that the text begins with, as in "12px"; not-a-number when there is none.
double parseLeadingNumber(std::string_view text);

/// The digits in groups of three: 1,234,567.
std::string groupDigits(std::int64_t value);

} // namespace sorbel
