#pragma once

#include <string>
#include <string_view>

namespace platform {

/// The SHA-256 digest of a text, as 64 lowercase hexadecimal digits.
std::string sha256(std::string_view text);

} // namespace platform
