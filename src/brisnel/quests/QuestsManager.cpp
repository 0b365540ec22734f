/*
 * Checks the current milestone of each quest in progress against the facts gathered in a shared
 * model, and reports progress to the quest service. An event starts the evaluation. A table maps
 * each condition's name to a test on the facts, and a milestone moves on only when all its
 * conditions hold. How far it moves depends on what it counts: experience, coins or single
 * occurrences. The facts are reset at the end of each evaluation.
 */
#include "brisnel/quests/QuestsManager.h"

#include "brisnel/common/events/QuestEvents.h"
#include "platform/core/Log.h"
#include "proto/Award.h"

#include <algorithm>
#include <limits>

namespace brisnel {
namespace {

using Facts = QuestsConditionsModel;

// An empty name means that there is nothing to match, so even "all" fails then.
bool isFor(const std::string& machine, const RewardData& condition) {
    return !machine.empty() && (condition.value == "all" || machine == condition.value);
}

/// What quests can ask for. What a quest counts is one of them, too.
struct ConditionType {
    std::string_view name;
    bool (*holds)(const Facts& facts, const RewardData& condition);
};
// The slot test looks for a part of the name: "fire" holds for "fire_2", and an empty value for
// any slot. The tests for tournament and minigame names want the whole name.
constexpr ConditionType conditionTypes[] = {
    {"slot", [](const Facts& facts,
                const RewardData& wanted) { return facts.slotName.find(wanted.value) != std::string::npos; }},
    {"spin", [](const Facts& facts, const RewardData&) { return facts.spin; }},
    {"earn_xp", [](const Facts& facts, const RewardData&) { return facts.earnXp != 0; }},
    {"win_coins", [](const Facts& facts, const RewardData& wanted) { return facts.coinsEarned >= wanted.amount; }},
    {"win_big", [](const Facts& facts, const RewardData&) { return facts.winBig; }},
    {"win_mega", [](const Facts& facts, const RewardData&) { return facts.winMega; }},
    {"tournament_participation", [](const Facts& facts, const RewardData&) { return !facts.tournamentName.empty(); }},
    {"tournament_name",
     [](const Facts& facts, const RewardData& wanted) { return facts.tournamentName == wanted.value; }},
    {"tournament_rank",
     [](const Facts& facts, const RewardData& wanted) {
         // Rank 0 must be ruled out first: with a wanted amount of 3, it would otherwise pass for
         // a place among the top three.
         return facts.tournamentRank > 0 && facts.tournamentRank <= wanted.amount;
     }},
    {"collection_complete",
     [](const Facts& facts, const RewardData& wanted) { return isFor(facts.collectionComplete, wanted); }},
    {"collection_trade",
     [](const Facts& facts, const RewardData& wanted) { return isFor(facts.collectionTraded, wanted); }},
    {"minigame", [](const Facts& facts, const RewardData& wanted) { return facts.minigameName == wanted.value; }},
    {"payline_simultaneous_win",
     [](const Facts& facts, const RewardData& wanted) {
         return static_cast<double>(facts.simultaneousPaylineWins) >= wanted.amount;
     }},
    // It goes on after the spin, so nothing else may be taken for another.
    {"win_streak",
     [](const Facts& facts, const RewardData& wanted) {
         return facts.spin && static_cast<double>(*facts.winStreak) >= wanted.amount;
     }},
    {"quest_completed",
     [](const Facts& facts, const RewardData& wanted) { return facts.isQuestCompleted(wanted.value); }},
};

const ConditionType* findConditionType(std::string_view name) {
    const auto* const found = std::ranges::find(conditionTypes, name, &ConditionType::name);
    return found == std::end(conditionTypes) ? nullptr : found;
}

} // namespace

QuestsManager::QuestsManager() {
    Shared<Bus>()->on<EvaluateQuestProgress>(bound<&QuestsManager::evaluateQuestsForProgress>(this));
}

bool QuestsManager::knows(std::string_view condition) {
    return findConditionType(condition);
}

// A quest without a current milestone is skipped. A milestone with an empty list of conditions
// moves on at each evaluation, since nothing in it can fail.
void QuestsManager::evaluateQuestsForProgress() {
    // The service answers later, so the list stays as it is.
    for (const auto& quest : _facts->questsInProgress)
        if (const auto& milestone = quest->currentMilestone;
            milestone && std::ranges::all_of(milestone->conditions(),
                                             [this](const RewardData& condition) { return holds(condition); }))
            _service->incrementMilestone(milestone->eventId, progressOf(*milestone));
    // This comes after the loop so that all quests are judged by the same facts. One fact can move
    // several quests.
    _facts->resetModelPostAward();
}

// An unknown type is logged and counts as not met, which holds back the whole milestone.
bool QuestsManager::holds(const RewardData& condition) const {
    if (const ConditionType* type = findConditionType(condition.type))
        return type->holds(*_facts, condition);
    logDebug("Invalid condition {}:{} passed to client", condition.type, condition.value);
    return false;
}

// The amounts are doubles, and converting one beyond the 32-bit range is undefined, so they are
// capped first: 3,000,000,000 becomes 2,147,483,647. The cast drops fractions.
std::int32_t QuestsManager::progressOf(const Milestone& milestone) const {
    constexpr double most = std::numeric_limits<std::int32_t>::max();
    const std::string& counted = milestone.updateCondition();
    if (counted == "earn_xp")
        return static_cast<std::int32_t>(std::min(_facts->earnXp, most));
    if (counted == "win_coins")
        return static_cast<std::int32_t>(std::min(_facts->coinsEarned / proto::coin, most));
    if (!findConditionType(counted))
        logDebug("Invalid update condition. Check 'updateCondition' field in rewards JSON of quest with "
                 "milestone Id: {}",
                 milestone.milestoneId);
    // Whatever else is counted moves by one per evaluation, even under an unknown name, which is
    // merely logged.
    return 1;
}

} // namespace brisnel
