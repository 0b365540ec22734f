#pragma once

#include <string>
#include <string_view>

namespace platform {

/// The bytes in the standard alphabet, filled up with "=", on one line.
std::string base64(std::string_view bytes);

} // namespace platform
