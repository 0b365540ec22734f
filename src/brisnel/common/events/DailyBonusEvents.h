#pragma once

#include "platform/core/Value.h"

namespace brisnel {

/// Opens the wheel of the daily bonus.
struct OpenDailyBonus {
    static constexpr const char* TYPE = "DailyBonusContextEvent_OPEN";
};

} // namespace brisnel
