#pragma once

#include "platform/core/EventType.h"

namespace brisnel {

/// The splash covers the window from the start, before there is a game.
struct SplashEvents {
    static constexpr const char* SPLASH_NAME = "SplashScreenSprite";

    /// Raised on the window's stage as soon as there is something else to see.
    static inline const EventType REMOVE_INIT_SPLASH = "RemoveInitScreen";
};

} // namespace brisnel
