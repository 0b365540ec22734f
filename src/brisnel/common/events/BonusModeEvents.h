#pragma once

namespace brisnel {

/// What the machines and their bonus games tell each other, as data events.
namespace BonusModeEvents {

/// The player has gambled. The machine shows `visualWin`.
inline constexpr const char* SEND_GAMBLE_CHANGE = "SendGambleChangeCommand";

} // namespace BonusModeEvents

} // namespace brisnel
