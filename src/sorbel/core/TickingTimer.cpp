/*
 * Adds up the forwarded ticks and fires when the sum reaches the delay, until the counted firings
 * are used up.
 */
#include "sorbel/core/TickingTimer.h"

namespace sorbel {

TickingTimer::TickingTimer(std::uint32_t delayMs, int times, Callback fired, Callback completed)
    : _delayMs(delayMs), _times(times != 0 ? times : once), _fired(std::move(fired)), _completed(std::move(completed)),
      _timesLeft(_times) {}

void TickingTimer::reset() {
    stop();
    _timesLeft = _times;
    _elapsedMs = 0;
}

void TickingTimer::restart() {
    reset();
    start();
}

void TickingTimer::onTick(std::uint32_t deltaMs) {
    if (!isRunning())
        return;
    _elapsedMs += deltaMs;
    if (_elapsedMs < _delayMs)
        return;

    // Copies, since a callback may replace them, or give up the timer itself.
    const Callback fired = _fired;
    Callback completed;
    // The timer is stopped before the callbacks run, so a restart() from inside them stays in
    // force.
    if (_times != endless && --_timesLeft == 0) {
        stop();
        completed = _completed;
    } else {
        // With a delay of 100, a sum of 130 fires and leaves 30.
        _elapsedMs -= _delayMs;
    }
    fired();
    completed();
}

} // namespace sorbel
