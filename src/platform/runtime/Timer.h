#pragma once

#include "platform/core/Class.h"
#include "platform/core/Signal.h"
#include "platform/core/Times.h"

namespace platform {

/// Calls back after a real delay, once or again and again, between frames and also while the game is paused. It never
/// fires inside the call that starts it. Made with create<Timer>(…); one that nobody holds any more has stopped.
class Timer : public Described<Timer, Object> {
public:
    explicit Timer(double delayMs, int times = endless) : _delay(delayMs), _times(times) {}

    void start();
    void stop() { _isRunning = false; }
    /// Stops, and starts counting the firings from 0 again.
    void reset();

    bool isRunning() const { return _isRunning; }
    double delay() const { return _delay; }

    Signal<> fired;

private:
    friend class Loop;

    void schedule();
    void fire();
    friend std::shared_ptr<Timer> after(double ms, Callback<void()> callback);
    friend std::shared_ptr<Timer> every(double ms, Callback<void(Timer&)> callback);

    double _delay;
    int _times;
    int _count = 0;
    bool _isRunning = false;
    /// Whether the loop holds the timer while it runs.
    bool _isHeld = false;
    std::uint64_t _order = 0;
};

/// Calls back once after a delay. The timer needs no other owner; keep it to be able to stop it.
std::shared_ptr<Timer> after(double ms, Callback<void()> callback);

/// Calls back after each such time, until the timer is stopped or the callback's object is gone. The timer needs no
/// other owner.
std::shared_ptr<Timer> every(double ms, Callback<void(Timer&)> callback);

} // namespace platform
