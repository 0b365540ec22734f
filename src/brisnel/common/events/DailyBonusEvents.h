#pragma once

#include "platform/core/Named.h"

namespace brisnel {

/// Opens the wheel of the daily bonus.
struct OpenDailyBonus : Named<"DailyBonusContextEvent_OPEN"> {};

} // namespace brisnel
