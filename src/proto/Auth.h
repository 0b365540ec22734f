#pragma once

#include "proto/runtime/Message.h"

// How a device that has signed in at the account service gets a session of the game server.

namespace proto {

struct AuthRequest : Message<AuthRequest> {
    /// The player's account.
    OPTIONAL(string, orxId, 1);
    /// From the same sign-in, good for one session.
    OPTIONAL(string, accessCode, 2);
    OPTIONAL(string, deviceId, 3);
};

struct AuthResponse : Message<AuthResponse> {
    OPTIONAL(string, sessionToken, 1);
    /// In hours.
    OPTIONAL(uint32, tokenExpiry, 2);
};

} // namespace proto
