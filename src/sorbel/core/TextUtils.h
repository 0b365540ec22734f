#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace sorbel {

/// The text without the white space at its ends.
std::string_view trim(std::string_view text);

/// The parts between the delimiters as they are, empty ones included.
std::vector<std::string> split(std::string_view text, char delimiter = ',');
/// The parts between the delimiters without their white space; empty ones are left out.
std::vector<std::string> splitAndTrim(std::string_view text, char delimiter = ',');

/// Joins two parts of a path or an address with exactly one slash. An empty one adds nothing.
std::string joinPath(std::string_view base, std::string_view part);

/// The sum of the text's UTF-16 units, a short name for something that is known by a long one.
std::uint32_t hashString(const std::string& text);

/// What people write for a flag: only "true" and "false", or also 1, yes, on, 0, no and off. In any case of letters.
enum class FlagWords { plain, human };
/// None when the text is no such word.
std::optional<bool> parseFlag(std::string_view text, FlagWords words = FlagWords::human);
inline bool isTrue(std::string_view text) {
    return parseFlag(text).value_or(false);
}

} // namespace sorbel
