#pragma once

#include "platform/core/Named.h"
#include "sorbel/googlegames/Quest.h"

namespace brisnel {

// What quests hear of the game, and the game of quests.

/// The facts in the QuestsConditionsModel are complete.
struct EvaluateQuestProgress : Named<"QuestEvent_EVALUATE_QUEST_PROGRESS"> {};

/// Shows the player the reward of a quest; without one, the next that waits, if any.
struct ApplyQuestReward {
    static constexpr const char* TYPE = "QuestEvent_APPLY_QUEST_REWARD";
    std::shared_ptr<const Quest> quest;
};

/// Shows the player's quests, or offers the sign-in that they need.
struct OpenQuests : Named<"QuestEvent_OPEN_QUEST_UI"> {};

/// Tells the player of a quest that has failed, if there is one.
struct ShowFailedQuests : Named<"QuestEvent_SHOW_FAILED_QUESTS"> {};

// What the games service has to tell of quests.

/// The player has taken on a quest.
struct ShowQuestAccepted {
    static constexpr const char* TYPE = "QuestEvent_SHOW_QUEST_ACCEPTED_DIALOG";
    std::shared_ptr<const Quest> quest;
};

/// The reward of a quest is the player's, who is still to get it.
struct GiveQuestReward {
    static constexpr const char* TYPE = "QuestEvent_GIVE_QUEST_REWARD";
    std::shared_ptr<const Quest> quest;
};

/// The quests were loaded, or the player's save was: what does the save not know of yet?
struct FilterFailedQuests : Named<"QuestEvent_FILTER_FAILED_QUESTS"> {};

} // namespace brisnel
