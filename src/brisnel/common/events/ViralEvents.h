#pragma once

#include "sorbel/core/EventOf.h"

namespace brisnel {

/// Asks for a rating, when that is due.
struct AskForRating {
    static constexpr const char* TYPE = "ViralEvent_ShowRateThisAppDialog";
    /// The machines that have just been unlocked, if that is the occasion.
    std::vector<std::string> unlockedSlotIds = {};
};

/// Asks for a like, when that is due.
struct AskForLike {
    static constexpr const char* TYPE = "ViralEvent_ShowLikeOnFacebookDialog";
};

/// Leads to the game's page in the store of the device.
struct OpenAppStore {
    static constexpr const char* TYPE = "ViralEvent_OpenAppStore";
};

} // namespace brisnel
