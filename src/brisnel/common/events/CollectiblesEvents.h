#pragma once

#include "platform/core/Value.h"

namespace brisnel {

/// Shows the player's collections.
struct OpenCollectibles {
    static constexpr const char* TYPE = "CollectiblesEvents_openCollectiblesDialog";
};

/// Lets the player open the lucky packs that wait. The collections follow.
struct OpenLuckyPacks {
    static constexpr const char* TYPE = "CollectiblesEvents_openLuckyPacksDialog";
};

/// The lucky packs have taken the player's attention, so that what was there before can go.
struct LuckyPacksShown {
    static constexpr const char* TYPE = "CollectiblesEvents_luckyPackDialogIntroComplete";
};

/// The player turns to the collectibles, from the bar over all screens, and has done with them.
struct CollectiblesOpened {
    static constexpr const char* TYPE = "TopHUDView_collectiblesButtonHitEvent";
};
struct CollectiblesClosed {
    static constexpr const char* TYPE = "CollectiblesView_closeButtonHitEvent";
};

} // namespace brisnel
