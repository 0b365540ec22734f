/*
 * Small helpers for plain text: trimming, splitting, joining paths, summing UTF-16 units and
 * reading flag words. splitAndTrim() runs split() and then trim() over its parts, and parseFlag()
 * compares by way of equalsInAnyCase(). None of them keeps state. The result of trim() is a view
 * into its argument, so the caller's characters must outlive it; the other results own what they
 * hold.
 */
#include "sorbel/core/TextUtils.h"

#include <unicode/unistr.h>

#include <algorithm>

namespace sorbel {
namespace {

constexpr std::string_view whiteSpace = " \t\n\v\f\r";

// Lowers only the ASCII letters of the first text, so the second must be given in lower case.
// Texts of different lengths are never equal.
bool equalsInAnyCase(std::string_view text, std::string_view lowerCase) {
    return std::equal(text.begin(), text.end(), lowerCase.begin(), lowerCase.end(), [](char letter, char lower) {
        return (letter >= 'A' && letter <= 'Z' ? letter - 'A' + 'a' : letter) == lower;
    });
}

} // namespace

std::string_view trim(std::string_view text) {
    const std::size_t first = text.find_first_not_of(whiteSpace);
    if (first == std::string_view::npos)
        return {};
    // For "  ab " the first letter is at 2 and the last at 3, which makes a length of 3 + 1 - 2 =
    // 2.
    return text.substr(first, text.find_last_not_of(whiteSpace) + 1 - first);
}

std::vector<std::string> split(std::string_view text, char delimiter) {
    std::vector<std::string> parts;
    // The view shrinks past each delimiter, and what remains is added after the loop. So "a,,b"
    // gives "a", "" and "b", and an empty text gives one empty part.
    for (std::size_t end; (end = text.find(delimiter)) != std::string_view::npos; text.remove_prefix(end + 1))
        parts.emplace_back(text.substr(0, end));
    parts.emplace_back(text);
    return parts;
}

std::vector<std::string> splitAndTrim(std::string_view text, char delimiter) {
    std::vector<std::string> parts = split(text, delimiter);
    for (std::string& part : parts)
        part = std::string(trim(part));
    std::erase(parts, "");
    return parts;
}

std::string joinPath(std::string_view base, std::string_view part) {
    if (base.empty() || part.empty())
        return std::string(base) + std::string(part);
    if (part.starts_with('/'))
        part.remove_prefix(1);
    return std::string(base) + (base.ends_with('/') ? "" : "/") + std::string(part);
}

// The sum wraps around at 32 bits and ignores the order of the letters: "ab" and "ba" both give 97
// + 98 = 195. Different texts can therefore share a number.
std::uint32_t hashString(const std::string& text) {
    const auto units = icu::UnicodeString::fromUTF8(text);
    std::uint32_t sum = 0;
    for (std::int32_t i = 0; i < units.length(); ++i)
        sum += units[i];
    return sum;
}

std::optional<bool> parseFlag(std::string_view text, FlagWords words) {
    struct Word {
        std::string_view text;
        bool value;
    };
    constexpr Word known[] = {{"true", true}, {"false", false}, {"1", true},   {"yes", true},
                              {"on", true},   {"0", false},     {"no", false}, {"off", false}};
    // Counts the words at the front of the table that plain mode accepts, so "true" and "false"
    // must stay first.
    constexpr std::size_t plainWords = 2;
    const Word* const last = known + (words == FlagWords::plain ? plainWords : std::size(known));
    const Word* const word =
        std::find_if(known, last, [&](const Word& candidate) { return equalsInAnyCase(text, candidate.text); });
    return word == last ? std::nullopt : std::optional(word->value);
}

} // namespace sorbel
