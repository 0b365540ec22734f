/*
 * Works out the coins of a reward as its fixed amount or a multiple of the top bet for a level,
 * whichever is more.
 */
#include "brisnel/quests/QuestCoins.h"

#include "brisnel/common/model/PlayerStatsModel.h"
#include "platform/context/Injector.h"

#include <algorithm>
#include <cmath>

namespace brisnel {

double questCoins(const sorbel::RewardData& reward, std::uint32_t level, const proto::BrisnelConfig& catalogue) {
    double topBet = 0;
    // The last match wins, so the catalogue must list its levels in ascending order.
    for (const proto::TopBet& bet : catalogue.topBets)
        if (bet.level <= level)
            topBet = bet.coins;
    // With an amount of 500, topBets of 2.5 and a top bet of 300 this gives 750.
    return std::max(reward.amount, std::round(reward.topBets * topBet));
}

double questCoins(const sorbel::RewardData& reward) {
    return questCoins(reward, platform::Shared<PlayerStatsModel>()->xp()->level(),
                      *platform::Shared<BrisnelConfigModel>()->config());
}

} // namespace brisnel
