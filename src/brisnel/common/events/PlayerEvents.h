#pragma once

#include "platform/core/Named.h"

namespace brisnel {

/// The wallet has been loaded.
struct WalletLoaded : Named<"GetPlayerSuccess"> {};
/// All that the player has and has reached is there, at the start and whenever it was loaded anew.
struct PlayerLoaded : Named<"GetPlayerStatsSuccess"> {};

} // namespace brisnel
