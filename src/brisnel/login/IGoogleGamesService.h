#pragma once

#include "brisnel/login/LoginModel.h"

namespace brisnel {

/// The player's account at Google Play Games.
class IGoogleGamesService : public ILoginEndpoint {
public:
    /// Asks the service to sign out.
    static constexpr const char* LOG_OUT = "GoogleContextEvent_LOG_OUT";
    static constexpr const char* REFRESH_ACCESS_TOKEN_SUCCESS = "GoogleContextEvent_REFRESH_ACCESS_TOKEN_SUCCESS";
    static constexpr const char* REFRESH_ACCESS_TOKEN_FAILED = "GoogleContextEvent_REFRESH_ACCESS_TOKEN_FAILED";

    /// Gets a new access token, and then raises one of the two events.
    virtual void refreshAccessToken() = 0;
};

} // namespace brisnel
