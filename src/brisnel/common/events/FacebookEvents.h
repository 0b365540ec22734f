#pragma once

#include "platform/core/Callback.h"
#include "sorbel/core/DataEvent.h"

namespace brisnel {

namespace FacebookEvents {

/// Asks for what Facebook knows of `node`.
inline constexpr const char* GET_NODE_DATA_REQUEST = "FacebookEvents_FacebookGetNodeDataRequest";
/// The data is Facebook's answer.
inline constexpr const char* GET_NODE_DATA_COMPLETE = "FacebookEvents_FacebookGetNodeDataComplete";

/// Ask who the player is, and how far the player's friends are, as a list of entries with a `score` and a `user`.
inline constexpr const char* GET_PLAYER_DATA_REQUEST = "FacebookEvents_GetPlayerDataRequest";
inline constexpr const char* GET_PLAYER_DATA_SUCCEEDED = "FacebookEvents_GetPlayerDataSucceeded";
inline constexpr const char* GET_PLAYER_DATA_FAILED = "FacebookEvents_GetPlayerDataFailed";
inline constexpr const char* GET_SCORES_REQUEST = "FacebookEvents_FacebookGetScoresRequest";
inline constexpr const char* GET_SCORES_COMPLETE = "FacebookEvents_FacebookGetScoresComplete";
inline constexpr const char* GET_SCORES_FAILED = "FacebookEvents_FacebookGetScoresFailed";

/// Tells the player's friends how far the player is: the data has the `level`.
inline constexpr const char* SET_SCORE_REQUEST = "FacebookEvents_FacebookSetScoreRequest";

/// Has the player post about the `level` or the `slotId` in the data of a FacebookPostEvent.
inline constexpr const char* SHOW_LEVEL_UP_FEED_POST_DIALOG = "FacebookEvents_ShowLevelUpFacebookFeedPostDialogCommand";
inline constexpr const char* SHOW_NEW_SLOT_FEED_POST_DIALOG = "FacebookEvents_ShowNewSlotFacebookFeedPostDialogCommand";

/// Has the player invite friends.
inline constexpr const char* SHOW_APP_REQUEST_DIALOG = "FacebookEvents_ShowFacebookAppRequestDialogCommand";

} // namespace FacebookEvents

/// Asks the player to post something, and tells whether that was done.
class FacebookPostEvent : public platform::Described<FacebookPostEvent, sorbel::IDataEvent> {
public:
    using Callback = platform::Callback<void(bool wasPosted)>;

    FacebookPostEvent(platform::EventType type, std::shared_ptr<platform::Object> data, Callback onComplete)
        : Described(type, std::move(data)), onComplete(std::move(onComplete)) {}

    const Callback onComplete;

    std::shared_ptr<IDataEvent> cloneAsDataEvent() const override {
        return platform::create<FacebookPostEvent>(type(), data(), onComplete);
    }
};

} // namespace brisnel
