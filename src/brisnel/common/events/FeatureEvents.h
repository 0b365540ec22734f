#pragma once

// What features ask each other for over the bus, as data events. What stands in backticks is in the data.

namespace brisnel {

namespace QuestEvent {
/// The facts in the QuestsConditionsModel are complete.
inline constexpr const char* EVALUATE_QUEST_PROGRESS = "QuestEvent_EVALUATE_QUEST_PROGRESS";
/// Shows the player the next reward that waits, if any.
inline constexpr const char* APPLY_QUEST_REWARD = "QuestEvent_APPLY_QUEST_REWARD";
/// Tells the player of a quest that has failed, if there is one.
inline constexpr const char* SHOW_FAILED_QUESTS = "QuestEvent_SHOW_FAILED_QUESTS";
inline constexpr const char* OPEN_QUEST_UI = "QuestEvent_OPEN_QUEST_UI";
} // namespace QuestEvent

namespace GoogleContextEvent {
inline constexpr const char* SHOW_ACHIEVEMENTS = "GoogleContextEvent_SHOW_ACHIEVEMENTS";
} // namespace GoogleContextEvent

namespace SlotDownloadingQueueEvent {
/// The machines that are still missing can be downloaded now.
inline constexpr const char* START_SLOT_DOWNLOADING_QUEUE = "SlotsDownloadingQueue_Start";
} // namespace SlotDownloadingQueueEvent

namespace LevelUpNewSlotDialogEvents {
/// The player goes on to the machine that has just been unlocked.
inline constexpr const char* PLAY_PRESSED = "LevelUpNewSlotDialogEvents_PLAY_PRESSED";
} // namespace LevelUpNewSlotDialogEvents

} // namespace brisnel
