#pragma once

#include "platform/context/Bus.h"
#include "platform/core/Value.h"

namespace brisnel {

/// The next loading screen shows the advertisement of that zone; none for an empty one.
struct SetNextInterstitial {
    static constexpr const char* TYPE = "Burstly_SetNextInterstitialTrigger";
    std::string zoneName = {};
};

/// Has the advertisement shown that the last screen has left, if any. Whoever shows it calls back when it is over, and
/// at once when there is none; nobody waits for a call that isn't given.
struct ShowInterstitial {
    static constexpr const char* TYPE = "Burstly_ShowNextInterstitialTrigger";
    platform::Callback<void()> onDone = nullptr;
};

/// Another player is about to come.
struct DisposeActiveBanners {
    static constexpr const char* TYPE = "Burstly_DisposeActiveBanners";
};

} // namespace brisnel
