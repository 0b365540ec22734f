#pragma once

#include "sorbel/core/DataEvent.h"

namespace brisnel {

/// What the bus hears of lobbies. What stands in backticks is in the data.
namespace LobbyEvents {

/// The player enters the machine `destination`. The `context` is how, one of the DirectionConstants.
inline const platform::EventType LOBBY_SELECTED_SLOT = "LobbyEvents_SelectedSlot";
/// The player wants to know more of the machine `slotId` of the suite `suiteId`.
inline const platform::EventType LOBBY_SLOT_INFO_DISPLAY_EVENT = "LobbyEvents_SlotInfoDisplayEvent";

/// The player wants friends in the game.
inline const platform::EventType INVITE_FRIENDS = "LobbyEvents_InviteFriends";
/// Asks how far the player's friends are. One of the other two answers; the data of the first is a FriendsByLevel.
inline const platform::EventType PROCESS_LOBBY_FRIENDS = "LobbyEvents_ProcessLobbyFriends";
inline const platform::EventType PROCESS_LOBBY_FRIENDS_SUCCEEDED = "LobbyEvents_ProcessLobbyFriendsSucceeded";
inline const platform::EventType PROCESS_LOBBY_FRIENDS_FAILED = "LobbyEvents_ProcessLobbyFriendsFailed";

inline sorbel::TarnelDataEvent selectSlot(const std::string& slotId, const char* direction) {
    return sorbel::TarnelDataEvent(LOBBY_SELECTED_SLOT,
                                   platform::record({{"destination", slotId}, {"context", direction}}));
}

} // namespace LobbyEvents

} // namespace brisnel
