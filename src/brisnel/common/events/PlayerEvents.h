#pragma once

#include "platform/core/Named.h"

namespace brisnel {

/// The wallet or the progress has come, and will replace what the game knows. What builds on that comes to its end now:
/// a spin, for instance, that has been paid for and not been saved.
struct PlayerReplaced : Named<"GetPlayerAnswered"> {};
/// The wallet has been loaded.
struct WalletLoaded : Named<"GetPlayerSuccess"> {};
/// All that the player has and has reached is there, at the start and whenever it was loaded anew.
struct PlayerLoaded : Named<"GetPlayerStatsSuccess"> {};
/// Somebody waits for PlayerLoaded, which comes at once, unless the player is being loaded.
struct AwaitPlayer : Named<"GetPlayerAwaited"> {};

} // namespace brisnel
