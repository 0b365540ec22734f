/*
 * Turns amounts into the text that awards carry and back, and counts the wins of coins. Both
 * directions go through finite(), so NaN or infinity becomes 0.
 */
#include "brisnel/common/Awards.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "platform/core/Find.h"
#include "platform/core/Value.h"
#include "platform/runtime/NumberFormatter.h"
#include "sorbel/core/Locale.h"
#include "sorbel/core/Numbers.h"

#include <algorithm>
#include <cmath>

namespace brisnel {
namespace {

double finite(double amount) {
    return std::isfinite(amount) ? amount : 0;
}

} // namespace

proto::Award toAward(std::string_view name, double amount) {
    return {.name = std::string(name), .value = Value(finite(amount)).toText()};
}

double amountOf(const proto::Award& award) {
    return finite(parseNumber(award.value));
}

std::string amountText(const proto::Award& award) {
    // The unit depends on the award's name: 123450 hundredths of a coin are divided by 100 and
    // read 1,234.5.
    return NumberFormatter(detectLocale().getString()).format(amountOf(award) / proto::unitOf(award.name));
}

std::size_t numWins(const AwardSummary& awards) {
    const auto hasCoins = [](const WinningCombination& win) {
        // One match is enough, so a combination with two awards of coins counts once.
        return findIn(win.awards, CommonIdentifiers::AWARD_COINS, &ActualAward::awardId) != nullptr;
    };
    return awards.result() ? static_cast<std::size_t>(std::ranges::count_if(awards.result()->wins, hasCoins)) : 0;
}

} // namespace brisnel
