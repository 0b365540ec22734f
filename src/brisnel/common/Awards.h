#pragma once

#include "brisnel/common/result/Result.h"
#include "proto/Award.h"

namespace brisnel {

/// An amount as messages carry it: 0 for what is no finite number.
proto::Award toAward(std::string_view name, double amount);

/// The amount of an award; 0 for one that names something instead.
double amountOf(const proto::Award& award);
/// The same as the player reads it, as in "1,234.5": coins are kept in hundredths.
std::string amountText(const proto::Award& award);

/// On how many lines a spin has won coins. One that shows a star or a lucky pack alone is no win.
std::size_t numWins(const AwardSummary& awards);

} // namespace brisnel
