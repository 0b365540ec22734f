#pragma once

#include <cstdlib>
#include <filesystem>

namespace exchange {

/// Where this user's programs keep their data. Simulated devices and the development server leave there what they have
/// to find of each other.
inline std::filesystem::path userFolder() {
    const char* const data = std::getenv("XDG_DATA_HOME");
    const char* const home = std::getenv("HOME");
    return data && *data ? data : std::filesystem::path(home ? home : ".") / ".local/share";
}

} // namespace exchange
