#pragma once

#include "brisnel/common/events/QuestEvents.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/common/model/QuestsConditionsModel.h"
#include "brisnel/quests/QuestStatuses.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Gives the player all that a quest brings.
class GiveQuestRewardCommand : public CommandOn<GiveQuestRewardCommand, GiveQuestReward> {
public:
    void execute(const GiveQuestReward& event) override;

private:
    void grant(const proto::Award& award);

    QuestStatuses _statuses;
    Shared<PlayerStatsModel> _stats;
    Shared<QuestsConditionsModel> _quests;
};

/// Compares what the games service says of quests with what the player's save knows.
class FilterFailedQuestsCommand : public Described<FilterFailedQuestsCommand, Command> {
public:
    void execute() override;

private:
    void findFailures();
    bool wasPossible(const Quest& quest) const;
    void makeUpForLostRewards();

    QuestStatuses _statuses;
    Shared<PlayerStatsModel> _stats;
    Shared<QuestsConditionsModel> _quests;
};

} // namespace brisnel
