#pragma once

#include "platform/core/Named.h"

namespace brisnel {

// A player comes, or the one who was here is loaded anew. These follow each other, and all may come twice.

/// Whatever shows the player who was here comes to its end: a spin, for instance, that has been paid for and not been
/// saved. What changes by that is still that player's.
struct PlayerLeaves : Named<"GetPlayerStarted"> {};
/// All that belongs to a player is forgotten now: see PlayersOwn. The next one is in the models as soon as all have
/// heard this.
struct PlayerReplaced : Named<"GetPlayerAnswered"> {};
/// The wallet is there.
struct WalletLoaded : Named<"GetPlayerSuccess"> {};
/// All that the player has and has reached is there, at the start and whenever it was loaded anew.
struct PlayerLoaded : Named<"GetPlayerStatsSuccess"> {};

/// Whoever signs in or out is there: after each load, and also when that has led to the player who was here already.
struct PlayerReady : Named<"GetPlayerReady"> {};
/// Somebody waits for PlayerReady, which comes at once, unless another player may still come.
struct AwaitPlayer : Named<"GetPlayerAwaited"> {};
/// Loads the player anew, with a new session, and leads home from wherever that is asked for.
struct ReloadPlayer : Named<"GetPlayerAnew"> {};

} // namespace brisnel
