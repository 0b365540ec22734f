/*
 * Pays out finished quests and sorts out failed ones. GiveQuestRewardCommand turns the milestone's
 * rewards into one list of awards, which goes to the save first and then through grant into the
 * player's model or onto the bus. FilterFailedQuestsCommand leaves the failures still to be told
 * in pendingFailedQuests, and sends each completed quest that QuestStatuses doesn't know back
 * through GiveQuestReward.
 */
#include "brisnel/quests/QuestCommands.h"

#include "brisnel/common/Awards.h"
#include "brisnel/common/events/ProgressionEvents.h"
#include "brisnel/common/events/TimedBonusEvents.h"
#include "brisnel/common/events/TutorialEvents.h"
#include "brisnel/quests/QuestReward.h"
#include "platform/core/Log.h"
#include "sorbel/core/DataEvent.h"
#include "sorbel/core/Numbers.h"
#include "sorbel/core/ServerTime.h"

#include <algorithm>
#include <cmath>

namespace brisnel {
namespace {

constexpr std::string_view REWARD_XP_TOKEN = proto::xpName;
constexpr std::string_view REWARD_COLLECTIBLE_PACK_TOKEN = "collectible_pack";
constexpr std::string_view REWARD_COLLECT_BONUS_TIMER_FREQUENCY_TOKEN = "collection_frequency";
constexpr std::string_view REWARD_COLLECT_BONUS_TIMER_FREQUENCY_END_TIME_TOKEN = "collection_frequency_end_time";

/// The rewards whose value is a number.
constexpr std::string_view amounts[] = {proto::coinsName, proto::diamondsName, REWARD_XP_TOKEN,
                                        REWARD_COLLECT_BONUS_TIMER_FREQUENCY_TOKEN,
                                        REWARD_COLLECT_BONUS_TIMER_FREQUENCY_END_TIME_TOKEN};

/// What the save gets to know. A reward that makes no sense is left out, since it would spoil a balance for good.
proto::Awards awardsOf(const Quest& quest) {
    // The end time is configured as a span from now and becomes a point in time below: 3,600,000
    // given at 5,000,000 is stored as 8,600,000.
    const double now = std::floor(ServerTime::instance().time());
    proto::Awards awards;
    if (!quest.currentMilestone)
        return awards;
    for (const RewardData& configured : quest.currentMilestone->rewards()) {
        const proto::Award reward = questReward(configured);
        const double amount = parseNumber(reward.value);
        // Names outside the list, such as packs, keep their value as text, so they must pass
        // before the check for a finite number.
        if (std::ranges::find(amounts, reward.name) == std::end(amounts))
            awards.push_back(reward);
        else if (!std::isfinite(amount))
            logWarn("A quest's reward of {} {} can't be given", reward.value, reward.name);
        else if (reward.name == REWARD_COLLECT_BONUS_TIMER_FREQUENCY_END_TIME_TOKEN)
            awards.push_back(toAward(reward.name, amount + now));
        else
            awards.push_back(toAward(reward.name, amount));
    }
    return awards;
}

/// Their numbers by value, and all others after them as they came.
double orderOf(const Quest& quest) {
    const double number = parseNumber(quest.questId);
    // NaN compares false with everything and would break the sort, so such ids count as infinite:
    // 2, then 10, then abc.
    return std::isnan(number) ? HUGE_VAL : number;
}

} // namespace

void GiveQuestRewardCommand::execute(const GiveQuestReward& event) {
    const proto::Awards awards = awardsOf(*event.quest);
    // The save and the grants share one list, so an end time worked out from the clock is the same
    // in both.
    _statuses.saveReward(*event.quest, awards);
    std::erase(_quests->questsWithPendingRewards, event.quest);
    for (const proto::Award& award : awards)
        grant(award);
    const auto has = [&](std::string_view type) {
        return std::ranges::any_of(awards, [&](const proto::Award& award) { return award.name == type; });
    };
    // Told after the loop, when both the new frequency and its end time are in the model; one of
    // them alone tells nothing.
    if (has(REWARD_COLLECT_BONUS_TIMER_FREQUENCY_TOKEN) && has(REWARD_COLLECT_BONUS_TIMER_FREQUENCY_END_TIME_TOKEN))
        bus().tell(TimedBonusShortened{});
}

/// The wallet has its part already.
void GiveQuestRewardCommand::grant(const proto::Award& award) {
    // Coins and diamonds match no branch here.
    if (award.name == REWARD_XP_TOKEN) {
        bus().tell(XpEarned{.points = amountOf(award)});
    } else if (award.name == REWARD_COLLECTIBLE_PACK_TOKEN) {
        _stats->collectiblesProgress()->addLuckyPacks(award.value, 1);
        if (!_stats->firstTimeFlagModel()->hasSeenById("collectibles"))
            bus().tell(ShowTutorial{"collectibles"});
    } else if (award.name == REWARD_COLLECT_BONUS_TIMER_FREQUENCY_TOKEN) {
        _stats->bonusCollectionFrequency = toInt32(amountOf(award));
    } else if (award.name == REWARD_COLLECT_BONUS_TIMER_FREQUENCY_END_TIME_TOKEN) {
        _stats->bonusCollectionEndTime = amountOf(award);
    }
}

void FilterFailedQuestsCommand::execute() {
    findFailures();
    makeUpForLostRewards();
}

void FilterFailedQuestsCommand::findFailures() {
    // A copy, so that failedQuests stays whole while known and impossible quests are dropped from
    // the list to be told.
    Quests failed = _quests->failedQuests;
    std::ranges::stable_sort(failed, {}, [](const auto& quest) { return orderOf(*quest); });
    std::erase_if(failed, [this](const auto& quest) { return _statuses.know(*quest) || !wasPossible(*quest); });
    _quests->pendingFailedQuests = std::move(failed);
}

/// Nobody is told to have failed on a machine that is still locked.
bool FilterFailedQuestsCommand::wasPossible(const Quest& quest) const {
    // A quest without a milestone counts as possible, and a slot that getSlot doesn't find doesn't
    // count as locked. One locked slot is enough to rule the quest out.
    return !quest.currentMilestone ||
           std::ranges::none_of(quest.currentMilestone->conditions(), [this](const RewardData& condition) {
               const auto slot = condition.type == "slot" ? _stats->getSlot(condition.value) : nullptr;
               return slot && !slot->isUnlocked();
           });
}

/// The game may have ended after the service had given the reward, and before it was saved.
void FilterFailedQuestsCommand::makeUpForLostRewards() {
    const Quests completed = _quests->completedQuests;
    for (const auto& quest : completed)
        if (!_statuses.know(*quest))
            bus().tell(GiveQuestReward{quest});
}

} // namespace brisnel
