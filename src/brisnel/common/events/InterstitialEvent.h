#pragma once

#include "platform/core/EventDispatcher.h"

namespace brisnel {

/// Has the advertisement shown that the last screen has left, if any. Whoever shows it calls back when it is over, and
/// at once when there is none; nobody waits for a call that isn't given.
class InterstitialEvent : public platform::Described<InterstitialEvent, platform::Event> {
public:
    static inline const platform::EventType SHOW_NEXT_INTERSTITIAL_TRIGGER = "Burstly_ShowNextInterstitialTrigger";

    explicit InterstitialEvent(platform::Callback<void()> onDone)
        : Described(SHOW_NEXT_INTERSTITIAL_TRIGGER), onDone(std::move(onDone)) {}

    const platform::Callback<void()> onDone;
};

} // namespace brisnel
