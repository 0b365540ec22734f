#pragma once

#include "brisnel/login/LoginModel.h"
#include "sorbel/core/EventOf.h"

namespace brisnel {

// Sign-ins with another account.

/// Asks the player to sign in there.
struct OfferLogin {
    static constexpr const char* TYPE = "LoginEvent_SHOW_START_DIALOG";
    LoginEndpointType endpoint;
};

/// Has the player sign in there and link that account, for a reward if it is incentivized.
struct StartLogin {
    static constexpr const char* TYPE = "LoginEvent_StartLoginFlow";
    LoginEndpointType endpoint;
    bool isIncentivized = false;
};

/// Signs out there and in again, and then starts a new session.
struct RepeatLogin {
    static constexpr const char* TYPE = "LoginEvent_REAUTHORIZE";
    LoginEndpointType endpoint;
};

} // namespace brisnel
