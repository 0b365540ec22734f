#pragma once

namespace brisnel {

namespace FacebookEvents {

/// Asks for what Facebook knows of `node`.
inline constexpr const char* GET_NODE_DATA_REQUEST = "FacebookEvents_FacebookGetNodeDataRequest";
/// The data is Facebook's answer.
inline constexpr const char* GET_NODE_DATA_COMPLETE = "FacebookEvents_FacebookGetNodeDataComplete";

/// Ask who the player is, and how far the player's friends are, as a list of entries with a `score` and a `user`.
inline constexpr const char* GET_PLAYER_DATA_REQUEST = "FacebookEvents_GetPlayerDataRequest";
inline constexpr const char* GET_PLAYER_DATA_SUCCEEDED = "FacebookEvents_GetPlayerDataSucceeded";
inline constexpr const char* GET_PLAYER_DATA_FAILED = "FacebookEvents_GetPlayerDataFailed";
inline constexpr const char* GET_SCORES_REQUEST = "FacebookEvents_FacebookGetScoresRequest";
inline constexpr const char* GET_SCORES_COMPLETE = "FacebookEvents_FacebookGetScoresComplete";
inline constexpr const char* GET_SCORES_FAILED = "FacebookEvents_FacebookGetScoresFailed";

/// Has the player invite friends.
inline constexpr const char* SHOW_APP_REQUEST_DIALOG = "FacebookEvents_ShowFacebookAppRequestDialogCommand";

} // namespace FacebookEvents

} // namespace brisnel
