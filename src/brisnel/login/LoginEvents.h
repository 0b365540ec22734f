#pragma once

#include "brisnel/login/LoginModel.h"
#include "sorbel/core/EventOf.h"

namespace brisnel {

// Sign-ins with another account.

/// Asks the player to sign in there.
struct OfferLogin {
    static constexpr const char* TYPE = "LoginEvent_SHOW_START_DIALOG";
    LoginEndpointType endpoint = LoginEndpointType::FACEBOOK;

    void read(const platform::Record& data) { endpoint = endpointTypeNamed(data.get("endpoint").text()); }
};

/// Has the player sign in there and link that account, for a reward if it is incentivized.
struct StartLogin {
    static constexpr const char* TYPE = "LoginEvent_StartLoginFlow";
    LoginEndpointType endpoint;
    bool isIncentivized = false;
};

/// Signs the player out there, and goes on with the device's own account.
struct StartLogout {
    static constexpr const char* TYPE = "LoginEvent_StartLogoutFlow";
    LoginEndpointType endpoint;
};

/// Signs out there and in again, and then starts a new session.
struct RepeatLogin {
    static constexpr const char* TYPE = "LoginEvent_REAUTHORIZE";
    LoginEndpointType endpoint;
};

} // namespace brisnel
