/*
 * Resets the facts that quests are judged by and searches the quest lists.
 */
#include "brisnel/common/model/QuestsConditionsModel.h"

#include <algorithm>

namespace brisnel {

// The win streak, the tournament's name and the spin flag outlast an evaluation, so they are left
// alone here.
void QuestsConditionsModel::resetModelPostAward() {
    earnXp = coinsEarned = 0;
    winBig = winMega = false;
    simultaneousPaylineWins = 0;
    tournamentRank = 0;
    for (std::string* fact : {&minigameName, &collectionComplete, &collectionTraded})
        fact->clear();
}

void QuestsConditionsModel::clearQuests() {
    for (Quests* quests :
         {&completedQuests, &questsInProgress, &questsWithPendingRewards, &failedQuests, &pendingFailedQuests})
        quests->clear();
}

// Compares ids in both lists, as a finished quest may be only among those with pending rewards.
bool QuestsConditionsModel::isQuestCompleted(std::string_view questId) const {
    const auto hasIt = [&](const Quests& quests) {
        return std::ranges::any_of(quests, [&](const auto& quest) { return quest->questId == questId; });
    };
    return hasIt(completedQuests) || hasIt(questsWithPendingRewards);
}

} // namespace brisnel
