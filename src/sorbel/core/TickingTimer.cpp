#include "sorbel/core/TickingTimer.h"

namespace sorbel {

TickingTimer::TickingTimer(std::uint32_t delayMs, std::uint32_t repeatCount, Callback fired, Callback completed)
    : _delayMs(delayMs), _repeatCount(repeatCount), _fired(std::move(fired)), _completed(std::move(completed)),
      _repeatsLeft(repeatCount) {}

void TickingTimer::reset() {
    stop();
    _repeatsLeft = _repeatCount;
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
    if (_repeatCount != endless && --_repeatsLeft == 0) {
        stop();
        completed = _completed;
    } else {
        _elapsedMs -= _delayMs;
    }
    fired();
    completed();
}

} // namespace sorbel
