#pragma once

#include "platform/core/Named.h"

namespace brisnel {

/// Has the player get the timed bonus, or pay to have it at once.
struct CollectTimedBonus {
    static constexpr const char* TYPE = "CollectionsEvents_collectCollectionsRequest";
    bool isHurried = false;
};

/// The player can't pay a spin, not even at the lowest bet, and is led to coins: the timed bonus, or the store.
struct CoinsRunOut : Named<"CollectionsEvents_coinsRunOut"> {};

/// Offers the player to have the timed bonus at once.
struct OpenHurryUpDialog {
    static constexpr const char* TYPE = "CollectionsEvents_openHurryUpDialog";
    /// The player has run out of coins. Who declines finds the store.
    bool isShort = false;
};
/// Takes the offer away: there is nothing left to wait for.
struct CloseHurryUpDialog : Named<"upsellDeclineButtonHit"> {};
/// The player accepts it.
struct HurryMinorBonus : Named<"CollectionsHudButtonView_hurryMinorBonus"> {};
/// The player takes the bonus that is there, without a touch of the button in the bar.
struct TakeMinorBonus : Named<"CollectionsHudButtonView_takeMinorBonus"> {};

/// The player was given a shorter wait for some time, which the PlayerStatsModel has.
struct TimedBonusShortened : Named<"QuestEvent_REWARD_BONUS_TIME_REDUCTION_AWARDED"> {};

} // namespace brisnel
