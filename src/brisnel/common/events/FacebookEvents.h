#pragma once

#include "platform/core/Callback.h"
#include "platform/core/Named.h"
#include "platform/core/Value.h"

namespace brisnel {

/// Whether the player is still signed in there is known.
struct FacebookInitialized : Named<"FacebookEvents_InitSucceeded"> {};

/// Each sign-in ends with one of these two.
struct FacebookLoggedIn : Named<"FacebookEvents_FacebookOpenSessionSuccess"> {};
struct FacebookLogInFailed {
    static constexpr const char* TYPE = "FacebookEvents_FacebookOpenSessionFail";
    /// Empty when the player didn't want to.
    std::string why;
};
struct FacebookLoggedOut : Named<"FacebookEvents_FacebookCloseSessionSuccess"> {};

/// Asks for what Facebook knows of somebody, "me" for the player.
struct GetFacebookNode {
    static constexpr const char* TYPE = "FacebookEvents_FacebookGetNodeDataRequest";
    std::string node;
};
struct FacebookNode {
    static constexpr const char* TYPE = "FacebookEvents_FacebookGetNodeDataComplete";
    std::string gender;
    std::string locale;
};

/// Asks who the player is. One of the next two answers.
struct GetFacebookPlayer : Named<"FacebookEvents_GetPlayerDataRequest"> {};
struct FacebookPlayer {
    static constexpr const char* TYPE = "FacebookEvents_GetPlayerDataSucceeded";
    std::string id;
};
struct FacebookPlayerFailed : Named<"FacebookEvents_GetPlayerDataFailed"> {};

/// Asks how far the player and the player's friends are. One of the next two answers.
struct GetFacebookScores : Named<"FacebookEvents_FacebookGetScoresRequest"> {};
struct FacebookScores {
    static constexpr const char* TYPE = "FacebookEvents_FacebookGetScoresComplete";
    /// As Facebook lists them: records with a `score`, which is a level, and a `user` with an `id`.
    std::vector<Value> entries;
};
struct FacebookScoresFailed : Named<"FacebookEvents_FacebookGetScoresFailed"> {};

/// Asks whether the player likes a page. Nothing answers when that isn't known.
struct GetFacebookLikes {
    static constexpr const char* TYPE = "FacebookEvents_GetLikesRequest";
    std::string pageId;
};
struct FacebookLikes {
    static constexpr const char* TYPE = "FacebookEvents_GetLikesComplete";
    /// The player's likes of that page: none, or one.
    std::vector<Value> entries = {};
};

/// Tells the player's friends how far the player is.
struct SetFacebookScore {
    static constexpr const char* TYPE = "FacebookEvents_FacebookSetScoreRequest";
    std::uint32_t level = 0;
};

/// Have the player post about a new level, a new machine or the end of a tournament, and tell whether that was done.
struct PostNewLevel {
    static constexpr const char* TYPE = "FacebookEvents_ShowLevelUpFacebookFeedPostDialogCommand";
    std::uint32_t level = 0;
    Callback<void(bool wasPosted)> onComplete = {};
};
struct PostNewMachine {
    static constexpr const char* TYPE = "FacebookEvents_ShowNewSlotFacebookFeedPostDialogCommand";
    std::string slotId;
    Callback<void(bool wasPosted)> onComplete = {};
};

struct PostTournamentResult {
    static constexpr const char* TYPE = "FacebookEvents_ShowTournamentsFinishFeedPostDialogCommand";
    /// The id of a text.
    std::string tournament;
    std::uint32_t rank = 0;
    /// As the player reads it.
    double award = 0;
    Callback<void(bool wasPosted)> onComplete = {};
};

/// Has the player choose friends to invite.
struct ChooseFacebookFriends : Named<"FacebookEvents_ShowFacebookAppRequestDialogCommand"> {};

} // namespace brisnel
