#pragma once

#include "platform/core/Named.h"
#include "platform/core/Value.h"

#include <optional>

namespace brisnel {

/// Asks for a rating, when that is due.
struct AskForRating {
    static constexpr const char* TYPE = "ViralEvent_ShowRateThisAppDialog";
    /// The player has just said to like the game.
    bool hasLiked = false;
    /// Whatever the player has answered before.
    bool isForced = false;

    void read(const Record& data) { isForced = data.get("forceOpen").boolean(); }
};
/// The player's answer.
struct SaveUserRating {
    static constexpr const char* TYPE = "ViralEvent_SaveUserRatingChange";
    bool isLiked = false;
    /// None leaves it as it was.
    std::optional<bool> isRated = std::nullopt;
};
/// Has the player tell what could be better.
struct AskForFeedback : Named<"ViralEvent_ShowFeedbackDialog"> {};

/// Asks for a like, when that is due.
struct AskForLike {
    static constexpr const char* TYPE = "ViralEvent_ShowLikeOnFacebookDialog";
    /// Whenever the player was last asked.
    bool isForced = false;

    void read(const Record& data) { isForced = data.get("forceOpen").boolean(); }
};
/// From now on it takes its time until that is due again. So does every sign-in with another account.
struct PostponeLike : Named<"ViralEvent_SaveFanPageSettings"> {};

/// Leads to the game's page on Facebook.
struct OpenFanPage : Named<"ViralEvent_OpenFacebookFanPage"> {};

/// Leads to the game's page in the store of the device, to rate it there or to get a new version.
struct OpenAppStore {
    static constexpr const char* TYPE = "ViralEvent_OpenAppStore";
    enum class Purpose { rating, update };
    Purpose purpose;
};

} // namespace brisnel
