#include "brisnel/quests/QuestReward.h"

#include "brisnel/common/model/PlayerStatsModel.h"
#include "platform/context/Injector.h"
#include "proto/Reward.h"

namespace brisnel {

proto::Award questReward(const sorbel::RewardData& reward) {
    return proto::rewardAt(*platform::Shared<BrisnelConfigModel>()->config(),
                           platform::Shared<PlayerStatsModel>()->xp()->level(),
                           {.name = reward.type, .value = reward.value});
}

} // namespace brisnel
