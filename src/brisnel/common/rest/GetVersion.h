#pragma once

#include "brisnel/common/rest/HttpStatus.h"
#include "brisnel/common/rest/Server.h"

namespace brisnel {

/// Asks whether this version of the game may still be played. The status 201 says that it may, and 410 that there is a
/// newer one.
struct GetVersion {
    static constexpr const char* endpoint = "version_check";
    static constexpr auto session = Server::Session::none;
    static constexpr int consent = HTTP_201_CREATED;
};

} // namespace brisnel
