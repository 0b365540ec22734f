#pragma once

#include <string>
#include <string_view>

namespace platform {

/// The characters of a text. Anything that isn't UTF-8 becomes a replacement character.
std::u32string decodeUtf8(std::string_view text);

/// Whether it is of Chinese or Japanese, or one of their signs.
constexpr bool isIdeograph(char32_t character) {
    return character >= 0x2E80;
}

} // namespace platform
