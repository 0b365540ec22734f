#pragma once

#include <string>
#include <string_view>

namespace platform {

/// The characters of a text. Anything that isn't UTF-8 becomes a replacement character.
std::u32string decodeUtf8(std::string_view text);

} // namespace platform
