#pragma once

namespace brisnel {

namespace ViralEvent {

/// Leads to the game's page in the store of the device.
inline constexpr const char* OPEN_APP_STORE = "ViralEvent_OpenAppStore";

} // namespace ViralEvent

} // namespace brisnel
