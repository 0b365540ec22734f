#pragma once

#include <nlohmann/json_fwd.hpp>

#include <map>
#include <optional>
#include <string>

namespace brisnel {

/// Where a named configuration is.
struct ConfigEntryIndex {
    /// Its path on the content server and, below the folder of the downloaded ones, on the disk.
    std::optional<std::string> cdnUrl;
    /// Its name at the game server, which then has it rather than the content server.
    std::optional<std::string> serverUrl;
};

/// The configurations that the server has, by their names.
using ConfigIndex = std::map<std::string, ConfigEntryIndex>;

// Those that the game can't start without.
inline constexpr const char* BRISNEL_CONFIG = "brisnel_config";
inline constexpr const char* FIRSTTIME_EVENTS = "firsttime_events";
inline constexpr const char* NAV = "nav";

/// Throws std::invalid_argument when the value is no such index, or lacks one of those.
ConfigIndex readConfigIndex(const nlohmann::json& value);

} // namespace brisnel
