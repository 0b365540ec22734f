/*
 * Turns rewards that are stated in top bets into coins or experience for a level. The level's top
 * bet is looked up, multiplied and rounded to whole coins, and experience is worked out from that
 * sum. Rewards stated otherwise keep their value.
 */
#include "proto/Reward.h"

#include "proto/Amount.h"

#include <cmath>

namespace proto {
namespace {

/// In hundredths, but whole coins.
int64 coinsAt(const BrisnelConfig& catalogue, uint32 level, double topBets) {
    return std::llround(topBets * static_cast<double>(topBetAt(catalogue, level)) / coin) * coin;
}

} // namespace

int64 topBetAt(const BrisnelConfig& catalogue, uint32 level) {
    int64 highest = 0;
    // The last entry within the level counts, not the largest, so the entries have to ascend.
    // Below the first one it is 0.
    for (const TopBet& bet : catalogue.topBets)
        if (bet.level <= level)
            highest = bet.coins;
    return highest;
}

XP highestXP(const BrisnelConfig& catalogue) {
    if (catalogue.xpLevels.empty())
        return {};
    const XPLevelConfig& last = catalogue.xpLevels.back();
    return {.level = last.level, .points = last.xpToNextLevel};
}

std::optional<double> topBetsIn(std::string_view value) {
    constexpr std::string_view unit = " topBets";
    return value.ends_with(unit) ? toNumber(value.substr(0, value.size() - unit.size())) : std::nullopt;
}

Award rewardAt(const BrisnelConfig& catalogue, uint32 level, const Award& reward) {
    const std::optional<double> topBets = topBetsIn(reward.value);
    if (!topBets)
        return reward;
    if (reward.name != xpName)
        return {.name = reward.name, .value = std::to_string(coinsAt(catalogue, level, *topBets))};
    // What the machines keep of the bets that bring as much.
    constexpr double costOfExperience = 0.05;
    // Without a level in the last entry there is no end, and experience is given at every level.
    if (const XP highest = highestXP(catalogue); highest.level.has() && level >= highest.level)
        return coins(coinsAt(catalogue, level, *topBets * costOfExperience));
    // A spin gives a point for each ten coins of its bet.
    constexpr int64 hundredthsForPoint = 1000;
    // 10 top bets of 100 coins are 100000 hundredths, and so 100 points. A remainder below ten
    // coins is dropped.
    return xp(coinsAt(catalogue, level, *topBets) / hundredthsForPoint);
}

Award rewardAt(const BrisnelConfig& catalogue, uint32 level, const AwardDescription& coins) {
    return proto::coins(coins.awardId == "topBets" ? coinsAt(catalogue, level, coins.delta) : coins.delta);
}

} // namespace proto
