#pragma once

#include "platform/core/Named.h"

namespace brisnel {

/// Shows the player's collections.
struct OpenCollectibles : Named<"CollectiblesEvents_openCollectiblesDialog"> {};

/// Lets the player open the lucky packs that wait. The collections follow.
struct OpenLuckyPacks : Named<"CollectiblesEvents_openLuckyPacksDialog"> {};

/// The lucky packs have taken the player's attention, so that what was there before can go.
struct LuckyPacksShown : Named<"CollectiblesEvents_luckyPackDialogIntroComplete"> {};

/// The player turns to the collectibles, from the bar over all screens, and has done with them.
struct CollectiblesOpened : Named<"TopHUDView_collectiblesButtonHitEvent"> {};
struct CollectiblesClosed : Named<"CollectiblesView_closeButtonHitEvent"> {};

} // namespace brisnel
