#pragma once

#include <cstdlib>
#include <filesystem>

namespace server {

/// Where the simulated services of this user's devices leave what others have to find.
inline std::filesystem::path userFolder() {
    const char* const data = std::getenv("XDG_DATA_HOME");
    const char* const home = std::getenv("HOME");
    return data && *data ? data : std::filesystem::path(home ? home : ".") / ".local/share";
}

} // namespace server
