#pragma once

namespace brisnel {

namespace OptionsEvents {

/// Opens the options, or closes them when they are open.
inline constexpr const char* TOGGLE_OPTIONS_REQUEST = "OptionsEvents_toggleOptionsRequest";

} // namespace OptionsEvents

} // namespace brisnel
