#pragma once

namespace brisnel {

/// What the application's bus hears of the servers' answers.
namespace RestEvents {

/// The start wants the description of the servers to be loaded.
inline constexpr const char* LOAD_REST_CONFIG = "RestEvents_LoadRestConfig";
/// The servers can be used, and the start has what they told it.
inline constexpr const char* REST_CONFIG_LOADED = "RestConfigLoaded";

inline constexpr const char* ORX_OAUTH_ANON_SUCCESS = "OrxAuthAnonSuccess";
inline constexpr const char* ORX_OAUTH_ANON_FAIL = "OrxAuthAnonFail";
inline constexpr const char* ORX_OAUTH_FACEBOOK_SUCCESS = "OrxAuthFacebookSuccess";
inline constexpr const char* ORX_OAUTH_FACEBOOK_FAILURE = "OrxAuthFacebookFailure";
inline constexpr const char* ORX_OAUTH_GOOGLE_SUCCESS = "OrxAuthGoogleSuccess";
inline constexpr const char* ORX_OAUTH_GOOGLE_FAILURE = "OrxAuthGoogleFailure";

/// The game server has given the account a session. The session service doesn't know of it yet.
inline constexpr const char* AUTHORIZE_SUCCESS = "AuthorizeSuccess";
inline constexpr const char* GET_PLAYER_SUCCESS = "GetPlayerSuccess";
inline constexpr const char* GET_PLAYER_STATS_SUCCESS = "GetPlayerStatsSuccess";

// The state of the session, for whoever wants to follow it.
inline constexpr const char* SESSION_VALIDATION = "sessionValidation";
inline constexpr const char* SESSION_VALIDATION_SUCCESS = "sessionValidationComplete";
inline constexpr const char* SESSION_VALIDATION_FAILURE = "sessionValidationFailure";
inline constexpr const char* REAUTHENTICATION = "reauthentication";
inline constexpr const char* REAUTHENTICATION_FAILED = "reauthenticationFailed";
inline constexpr const char* REAUTHENTICATION_SUCCEEDED = "reauthenticationSucceeded";

} // namespace RestEvents

} // namespace brisnel
