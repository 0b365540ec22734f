#pragma once

#include "platform/core/Callback.h"
#include "platform/core/Times.h"
#include "sorbel/core/Contracts.h"

namespace sorbel {

/// A timer that counts game time: its owner forwards the frame ticks to it, so it stands still while the game is
/// paused. For real time there are after() and every().
class TickingTimer final : public ITickHandler {
public:
    using Callback = platform::Callback<void()>;

    /// The timer is made stopped. `completed` is called after the last firing of a counted number.
    explicit TickingTimer(std::uint32_t delayMs, int times = endless, Callback fired = {}, Callback completed = {});

    /// Fires once at the most; the time beyond the delay counts for the next firing.
    void onTick(std::uint32_t deltaMs) override;

    /// Goes on where stop() left off. A timer that has completed needs restart().
    void start() { _isStarted = true; }
    void stop() { _isStarted = false; }
    /// Stops, and forgets the time and the firings that it counted.
    void reset();
    void restart();
    /// False already during the last firing.
    bool isRunning() const { return _isStarted && _timesLeft != 0; }

    std::uint32_t delayMs() const { return _delayMs; }
    /// Holds from the next tick on.
    void setDelayMs(std::uint32_t ms) { _delayMs = ms; }
    void setTimerCallback(Callback callback) { _fired = std::move(callback); }
    void setTimerCompleteCallback(Callback callback) { _completed = std::move(callback); }

private:
    std::uint32_t _delayMs;
    int _times;
    Callback _fired;
    Callback _completed;
    bool _isStarted = false;
    int _timesLeft;
    std::uint64_t _elapsedMs = 0;
};

} // namespace sorbel
