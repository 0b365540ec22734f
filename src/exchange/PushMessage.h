#pragma once

#include "exchange/UserFolder.h"

#include <nlohmann/json.hpp>

#include <cstdint>
#include <string>

namespace exchange {

/// A message for a device, as JSON. Each account has a file for the next one.
struct PushMessage {
    std::string text;
    /// When it comes, in milliseconds since the epoch.
    std::int64_t time = 0;

    NLOHMANN_DEFINE_TYPE_INTRUSIVE_WITH_DEFAULT(PushMessage, text, time)

    static std::filesystem::path folder() { return userFolder() / "simulated-messages"; }
};

} // namespace exchange
