#pragma once

namespace brisnel {

/// What happens around the slot machines.
namespace SlotEvents {

/// The player may have reached the level of a slot that is still locked.
inline constexpr const char* CHECK_FOR_UNLOCKS = "SlotEvents_CheckForUnlocks";

} // namespace SlotEvents

} // namespace brisnel
