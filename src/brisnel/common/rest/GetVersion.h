#pragma once

#include "brisnel/common/rest/Server.h"

namespace brisnel {

/// Asks whether this version of the game may still be played. The status 410 says that there is a newer one.
struct GetVersion {
    static constexpr const char* endpoint = "version_check";
    static constexpr auto session = Server::Session::none;
};

} // namespace brisnel
