#pragma once

#include "platform/core/Value.h"

namespace brisnel {

/// Asks the player for age and consent, if that is due.
struct ShowAgeGate {
    static constexpr const char* TYPE = "AgeGateEvents_ShowAgeGate";
};

/// The player has just given all answers that were missing.
struct PlayerRegistered {
    static constexpr const char* TYPE = "Fiksu_RegisterEvent";
};

/// Nothing is left to ask: the player is in a lobby, and free to play. Comes each time.
struct PlayerAdmitted {
    static constexpr const char* TYPE = "Burstly_LobbyEntry";
};

} // namespace brisnel
