#pragma once

namespace brisnel {

/// The way of a player from level to level, as data events. What stands in backticks is in the data. `bonusPending`
/// tells that a bonus game is about to begin, and goes with a player from the first of them to the last.
namespace ProgressionEvent {

/// The player has earned `points` of experience; none has the level checked for what came in another way.
inline constexpr const char* XP_EARNED = "ProgressionEvent_XPEarned";
/// A level was gained: `xp` is the XPModel as it was then, and `coinsAwarded` comes with the level.
inline constexpr const char* SEND_LEVEL_UP_CHANGE = "ProgressionEvent_SendLevelUpChange";
/// The player has arrived at `level`, which may be several above the last one.
inline constexpr const char* LEVELED_UP = "ProgressionEvent_LeveledUp";
/// Show the player the `level`, and the machine that it has unlocked, if there is one.
inline constexpr const char* SHOW_LEVEL_UP_DIALOG = "ProgressionEvent_ShowLevelUpDialog";
inline constexpr const char* SHOW_NEW_SLOT_DIALOG = "ProgressionEvent_ShowNewSlotDialog";

} // namespace ProgressionEvent

namespace SlotEvents {

/// The player may have reached the level of a machine that the save doesn't have yet.
inline constexpr const char* CHECK_FOR_UNLOCKS = "SlotEvents_CheckForUnlocks";
/// The `slotId` or the `suiteId` belongs to the player from now on.
inline constexpr const char* SLOT_UNLOCK = "SlotEvents_SlotUnlock";
inline constexpr const char* SUITE_UNLOCK = "SlotEvents_SuiteUnlock";

} // namespace SlotEvents

} // namespace brisnel
