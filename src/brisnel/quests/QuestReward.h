#pragma once

#include "brisnel/common/model/PlayerStatsModel.h"
#include "platform/context/Injector.h"
#include "proto/Reward.h"
#include "sorbel/googlegames/Quest.h"

namespace brisnel {

/// What a quest gives to the player, who may have opened higher bets since it began.
inline proto::Award questReward(const RewardData& reward) {
    return proto::rewardAt(*Shared<BrisnelConfigModel>()->config(), Shared<PlayerStatsModel>()->xp()->level(),
                           {.name = reward.type, .value = reward.value});
}

} // namespace brisnel
