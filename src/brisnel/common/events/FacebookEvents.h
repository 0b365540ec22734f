#pragma once

namespace brisnel {

namespace FacebookEvents {

/// Asks for what Facebook knows of `node`.
inline constexpr const char* GET_NODE_DATA_REQUEST = "FacebookEvents_FacebookGetNodeDataRequest";
/// The data is Facebook's answer.
inline constexpr const char* GET_NODE_DATA_COMPLETE = "FacebookEvents_FacebookGetNodeDataComplete";

/// Has the player invite friends.
inline constexpr const char* SHOW_APP_REQUEST_DIALOG = "FacebookEvents_ShowFacebookAppRequestDialogCommand";

} // namespace FacebookEvents

} // namespace brisnel
