#pragma once

#include "proto/BrisnelConfig.h"
#include "sorbel/googlegames/Quest.h"

namespace brisnel {

/// What a reward of coins comes to at that level, in hundredths. It grows with the bets of the catalogue.
double questCoins(const sorbel::RewardData& reward, std::uint32_t level, const proto::BrisnelConfig& catalogue);
/// For the player.
double questCoins(const sorbel::RewardData& reward);

} // namespace brisnel
