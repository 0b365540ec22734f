#pragma once

#include <string>
#include <string_view>

namespace exchange {

/// The bytes in the standard alphabet, filled up with "=", on one line.
std::string base64(std::string_view bytes);
/// The bytes that such a text stands for, also in the alphabet of addresses; empty when it is none.
std::string fromBase64(std::string text);

} // namespace exchange
