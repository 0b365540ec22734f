#pragma once

#include "proto/Award.h"

namespace brisnel {

/// An amount as messages carry it: 0 for what is no finite number.
proto::Award toAward(std::string_view name, double amount);

/// The amount of an award; 0 for one that names something instead.
double amountOf(const proto::Award& award);

} // namespace brisnel
