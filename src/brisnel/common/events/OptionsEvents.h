#pragma once

namespace brisnel {

namespace OptionsEvents {

/// Opens the options, or closes them when they are open.
inline constexpr const char* TOGGLE_OPTIONS_REQUEST = "OptionsEvents_toggleOptionsRequest";
/// Shows the web page at `url`.
inline constexpr const char* OPEN_WEB_VIEW_DIALOG = "OptionsEvents_openWebViewDialog";

/// Whether the options offer the way back to the lobby is `enabled`; the data may name the suite as `currentSuite`.
inline constexpr const char* ENABLE_RETURN_TO_LOBBY_BUTTON = "OptionsEvents_EnableReturnToLobbyButton";

} // namespace OptionsEvents

} // namespace brisnel
