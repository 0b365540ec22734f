#pragma once

#include "platform/core/Named.h"

namespace brisnel {

/// Asks the player for age and consent, if that is due.
struct ShowAgeGate : Named<"AgeGateEvents_ShowAgeGate"> {};

/// The player has just given all answers that were missing.
struct PlayerRegistered : Named<"Fiksu_RegisterEvent"> {};

/// Nothing is left to ask: the player is in a lobby, and free to play. Comes each time.
struct PlayerAdmitted : Named<"Burstly_LobbyEntry"> {};

} // namespace brisnel
