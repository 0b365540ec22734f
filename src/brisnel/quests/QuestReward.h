#pragma once

#include "proto/Award.h"
#include "sorbel/googlegames/Quest.h"

namespace brisnel {

/// What a quest gives to the player, who may have opened higher bets since it began.
proto::Award questReward(const sorbel::RewardData& reward);

} // namespace brisnel
