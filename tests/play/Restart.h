#pragma once

#include "platform/files/Files.h"
#include "server/Server.h"

#include <nlohmann/json.hpp>

/// What a player finds who starts the game anew.
struct Restart {
    /// Until the player looks around.
    double ms;
    nlohmann::json places;

    /// Starts the game and its server on copies of what both have kept in the folder, in a process for itself. The
    /// server's time is that of a MoodyServer of this seed.
    static Restart on(const platform::files::Path& folder, server::Server& server, std::uint32_t seed, double now);

    static constexpr std::string_view program = "restart";
    /// What that process does.
    static int run(const platform::files::Path& copies, std::uint32_t seed, double now);
};
