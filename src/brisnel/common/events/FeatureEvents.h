#pragma once

// What features ask each other for over the bus, as data events. What stands in backticks is in the data.

namespace brisnel {

namespace SlotDownloadingQueueEvent {
/// The machines that are still missing can be downloaded now.
inline constexpr const char* START_SLOT_DOWNLOADING_QUEUE = "SlotsDownloadingQueue_Start";
} // namespace SlotDownloadingQueueEvent

namespace LevelUpNewSlotDialogEvents {
/// The player goes on to the machine that has just been unlocked.
inline constexpr const char* PLAY_PRESSED = "LevelUpNewSlotDialogEvents_PLAY_PRESSED";
} // namespace LevelUpNewSlotDialogEvents

} // namespace brisnel
