#pragma once

namespace brisnel {

namespace OptionsEvents {

/// Opens the options, or closes them when they are open.
inline constexpr const char* TOGGLE_OPTIONS_REQUEST = "OptionsEvents_toggleOptionsRequest";
/// Shows the web page at `url`.
inline constexpr const char* OPEN_WEB_VIEW_DIALOG = "OptionsEvents_openWebViewDialog";

} // namespace OptionsEvents

} // namespace brisnel
