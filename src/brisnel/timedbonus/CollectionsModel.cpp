/*
 * Looks up what the bonus pays and costs at a level, going through the level entries from the last
 * to the first, so they have to be in rising order.
 */
#include "brisnel/timedbonus/CollectionsModel.h"

#include "brisnel/common/ValueVerifiers.h"
#include "proto/Reward.h"
#include "sorbel/core/Numbers.h"

#include <algorithm>
#include <ranges>

namespace brisnel {

double CollectionsModel::queryMinorBonus(std::uint32_t level) const {
    const std::vector<proto::CollectLevelConfig>& levels = minor().levelConfig;
    if (levels.empty())
        return 0;
    // With entries for 1, 10 and 20, level 15 takes that of 10. A level below them all takes the
    // first.
    const auto reached =
        std::ranges::find_if(levels | std::views::reverse, [&](const auto& entry) { return entry.level <= level; });
    const proto::CollectLevelConfig& entry = reached == levels.rend() ? levels.front() : *reached;
    constexpr int errorId = 3;
    return CurrencyVerifier::validateCurrencyDelta(parseNumber(proto::rewardAt(*catalogue, level, entry.award).value),
                                                   CurrencyVerifier::Delta::coins, errorId);
}

double CollectionsModel::queryAutoFinishAmount(std::uint32_t level) const {
    constexpr double usualPrice = 3;
    // An entry without a cost is passed over for a lower one that has it; failing that, the common
    // cost counts, then the usual price.
    for (const proto::CollectLevelConfig& entry : minor().levelConfig | std::views::reverse)
        if (entry.level <= level && entry.levelHurryUpCost > 0)
            return entry.levelHurryUpCost;
    return minor().hurryUpCost > 0 ? *minor().hurryUpCost : usualPrice;
}

} // namespace brisnel
