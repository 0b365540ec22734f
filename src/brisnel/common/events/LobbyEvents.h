#pragma once

#include "platform/core/Named.h"
#include "platform/core/Value.h"

namespace brisnel {

/// The player has come to the lobby of a suite. What is due there, features do one after the other, in the order of
/// their set-up.
struct LobbyEntered {
    static constexpr const char* TYPE = "LobbyEvents_Entered";
    std::string suiteId;
};

/// The player enters a machine.
struct EnterMachine {
    static constexpr const char* TYPE = "LobbyEvents_SelectedSlot";
    std::string slotId;
    /// How the player comes there, one of the DirectionConstants.
    std::string direction;
};

/// The player wants to know more of a machine.
struct ShowMachineInfo {
    static constexpr const char* TYPE = "LobbyEvents_SlotInfoDisplayEvent";
    std::string suiteId;
    std::string slotId;
};

/// The player wants friends in the game.
struct InviteFriends : Named<"LobbyEvents_InviteFriends"> {};

/// The machines that are still missing can be downloaded now.
struct DownloadMachines : Named<"SlotsDownloadingQueue_Start"> {};

} // namespace brisnel
