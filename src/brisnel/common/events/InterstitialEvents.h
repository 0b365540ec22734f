#pragma once

#include "platform/context/Bus.h"
#include "platform/core/Named.h"

namespace brisnel {

/// The next loading screen shows the advertisement of that zone; none for an empty one.
struct SetNextInterstitial {
    static constexpr const char* TYPE = "Burstly_SetNextInterstitialTrigger";
    std::string zoneName = {};
};

/// Has the advertisement shown that the last screen has left, if it is already there. Whoever shows it calls back when
/// the player has closed it, and at once when there is none.
struct ShowInterstitial {
    static constexpr const char* TYPE = "Burstly_ShowNextInterstitialTrigger";
    Callback<void()> onDone;

    /// Before a screen that is ready to be played. A game without advertisements goes on at once.
    static void before(Bus& bus, Callback<void()> showScreen) {
        if (bus.hasEventListener(TYPE))
            bus.tell(ShowInterstitial{std::move(showScreen)});
        else
            showScreen();
    }
};

/// Another player is about to come.
struct DisposeActiveBanners : Named<"Burstly_DisposeActiveBanners"> {};

} // namespace brisnel
