/*
 * Turns text into numbers, numbers into 32-bit integers, and integers into grouped digits. Both
 * parsers trim the text and let takeNumber() cut a decimal number off its start; parseNumber()
 * then insists that nothing is left, while parseLeadingNumber() ignores the rest. Failure is told
 * by not-a-number, which a comparison with == can't detect.
 */
#include "sorbel/core/Numbers.h"

#include "sorbel/core/TextUtils.h"

#include <charconv>
#include <cmath>
#include <cstdlib>
#include <limits>

namespace sorbel {
namespace {

constexpr std::string_view infinityWord = "Infinity";

/// Takes the number at the start off the text.
double takeNumber(std::string_view& text) {
    const bool isSigned = text.starts_with('-') || text.starts_with('+');
    const double sign = text.starts_with('-') ? -1 : 1;
    const std::string_view digits = text.substr(isSigned ? 1 : 0);
    if (digits.starts_with(infinityWord)) {
        text = digits.substr(infinityWord.size());
        return sign * std::numeric_limits<double>::infinity();
    }
    // Keeps out a second sign, and the other words that from_chars knows.
    if (digits.find_first_of("0123456789.") != 0)
        return notANumber;

    double value = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
    if (error == std::errc::invalid_argument)
        return notANumber;
    const auto length = static_cast<std::size_t>(end - digits.data());
    // from_chars leaves the value untouched when it is out of range, but still finds the end;
    // strtod then gives infinity for "1e999" and 0 for "1e-999".
    if (error == std::errc::result_out_of_range)
        value = std::strtod(std::string(digits.substr(0, length)).c_str(), nullptr);
    text = digits.substr(length);
    return sign * value;
}

double parseHexadecimal(std::string_view digits) {
    std::uint64_t value = 0;
    const char* const last = digits.data() + digits.size();
    const auto [end, error] = std::from_chars(digits.data(), last, value, 16);
    return error == std::errc() && end == last ? static_cast<double>(value) : notANumber;
}

} // namespace

std::uint32_t toUint32(double value) {
    constexpr double range = 4294967296;
    if (!std::isfinite(value))
        return 0;
    // fmod brings the value within 2^32 of zero, which fits 64 bits, and the unsigned cast wraps
    // it: -1.5 becomes -1, then 4294967295. Casting a double that is out of range directly would
    // be undefined.
    return static_cast<std::uint32_t>(static_cast<std::int64_t>(std::fmod(value, range)));
}

std::int32_t toInt32(double value) {
    return static_cast<std::int32_t>(toUint32(value));
}

double parseNumber(std::string_view text) {
    text = trim(text);
    if (text.empty())
        return 0;
    if (text.starts_with("0x"))
        return parseHexadecimal(text.substr(2));
    const double value = takeNumber(text);
    return text.empty() ? value : notANumber;
}

double parseLeadingNumber(std::string_view text) {
    text = trim(text);
    return takeNumber(text);
}

std::string groupDigits(std::int64_t value) {
    std::string text = std::to_string(value);
    const std::size_t firstDigit = value < 0 ? 1 : 0;
    // Goes from the right, three places a step: 1234567 gets a comma at 4, then at 1. firstDigit
    // keeps one from following the sign, so -123 stays as it is.
    for (std::size_t place = text.size(); place > firstDigit + 3;)
        text.insert(place -= 3, 1, ',');
    return text;
}

} // namespace sorbel
