#pragma once

#include "platform/core/Value.h"

namespace brisnel {

/// Has the player get the timed bonus, or pay to have it at once.
struct CollectTimedBonus {
    static constexpr const char* TYPE = "CollectionsEvents_collectCollectionsRequest";
    bool isHurried = false;
};

/// Offers the player to have the timed bonus at once.
struct OpenHurryUpDialog {
    static constexpr const char* TYPE = "CollectionsEvents_openHurryUpDialog";
};
/// Takes the offer away: there is nothing left to wait for.
struct CloseHurryUpDialog {
    static constexpr const char* TYPE = "upsellDeclineButtonHit";
};
/// The player accepts it.
struct HurryMinorBonus {
    static constexpr const char* TYPE = "CollectionsHudButtonView_hurryMinorBonus";
};

/// The player was given a shorter wait for some time, which the PlayerStatsModel has.
struct TimedBonusShortened {
    static constexpr const char* TYPE = "QuestEvent_REWARD_BONUS_TIME_REDUCTION_AWARDED";
};

} // namespace brisnel
