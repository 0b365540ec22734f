#pragma once

#include "platform/core/Named.h"
#include "platform/core/Value.h"

namespace brisnel {

// What becomes of the player's account at Google Play Games.

/// The start knows whether the player is signed in there.
struct GoogleInitComplete : Named<"GoogleContextEvent_INIT_COMPLETE"> {};

/// The player has signed in, so that what belongs to the account comes next.
struct GoogleLoadStart : Named<"GoogleContextEvent_LOAD_START"> {};
struct GoogleLoadComplete : Named<"GoogleContextEvent_LOAD_COMPLETE"> {};

/// Each sign-in ends with one of these two.
struct GoogleLoggedIn : Named<"GoogleContextEvent_LOGGED_IN"> {};
struct GoogleLogInFailed : Named<"GoogleContextEvent_LOG_IN_FAILED"> {};
struct GoogleLoggedOut : Named<"GoogleContextEvent_LOGGED_OUT"> {};

/// Each request for a new access token ends with one of these two.
struct GoogleTokenRefreshed : Named<"GoogleContextEvent_REFRESH_ACCESS_TOKEN_SUCCESS"> {};
struct GoogleTokenRefreshFailed : Named<"GoogleContextEvent_REFRESH_ACCESS_TOKEN_FAILED"> {};

/// Opens the dialog that leads to achievements and quests.
struct ShowGoogleOptions : Named<"GoogleContextEvent_SHOW_GOOGLE_OPTIONS"> {};

} // namespace brisnel
