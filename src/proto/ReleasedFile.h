#pragma once

#include <filesystem>
#include <string_view>

namespace proto {

/// The number at the end of a released file's name, as in "nav-r1234.pb", is the CRC-32 of what it has to hold, and 1
/// for an empty one.
bool isWhole(const std::filesystem::path& file, std::string_view bytes);

} // namespace proto
