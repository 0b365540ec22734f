/*
 * Turns a reward's type and value into an award, worked out from the config and the player's level
 * at the moment of the call.
 */
#include "brisnel/quests/QuestReward.h"

#include "brisnel/common/model/PlayerStatsModel.h"
#include "platform/context/Injector.h"
#include "proto/Reward.h"

namespace brisnel {

proto::Award questReward(const RewardData& reward) {
    return proto::rewardAt(*Shared<BrisnelConfigModel>()->config(), Shared<PlayerStatsModel>()->xp()->level(),
                           {.name = reward.type, .value = reward.value});
}

} // namespace brisnel
