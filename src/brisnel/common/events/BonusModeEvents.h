#pragma once

namespace brisnel {

/// What the machines and their bonus games tell each other, as data events.
namespace BonusModeEvents {

/// Records that the bonus `bonusModeId` has ended, with its `awards`.
inline constexpr const char* SEND_EXIT_BONUS_MODE_CHANGE = "SendExitBonusModeChangeCommand";
/// Forgets where the bonus `bonusModeId` stood.
inline constexpr const char* CLEAR_BONUS_MODE_STATE = "ClearBonusModeStateCommand";
/// The player has gambled. The machine shows `visualWin`.
inline constexpr const char* SEND_GAMBLE_CHANGE = "SendGambleChangeCommand";

} // namespace BonusModeEvents

} // namespace brisnel
