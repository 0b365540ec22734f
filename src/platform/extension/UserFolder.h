#pragma once

#include "platform/files/Files.h"

#include <cstdlib>

namespace platform {

/// Where this user's simulated devices and servers leave what they have to find of each other.
inline files::Path userFolder() {
    const char* const data = std::getenv("XDG_DATA_HOME");
    const char* const home = std::getenv("HOME");
    return data && *data ? files::Path(data) : files::Path(home ? home : ".") / ".local/share";
}

} // namespace platform
