/*
 * Counts a timer's firings and puts it back into the current loop's schedule until its number of
 * times is reached.
 */
#include "platform/runtime/Timer.h"

#include "platform/runtime/Loop.h"

namespace platform {

void Timer::start() {
    if (_isRunning)
        return;
    _isRunning = true;
    schedule();
}

void Timer::reset() {
    stop();
    _count = 0;
}

void Timer::schedule() {
    auto self = sharedFrom(this);
    _order = Loop::current().schedule(self, _isHeld);
}

// The next firing is arranged before the listeners are told, so that a listener can stop the
// timer, or start it again after its last time.
void Timer::fire() {
    ++_count;
    if (_times != endless && _count >= _times)
        _isRunning = false;
    else
        schedule();
    fired.dispatch();
}

std::shared_ptr<Timer> after(double ms, Callback<void()> callback) {
    auto timer = create<Timer>(ms, once);
    timer->_isHeld = true;
    timer->fired.add(std::move(callback));
    timer->start();
    return timer;
}

std::shared_ptr<Timer> every(double ms, Callback<void(Timer&)> callback) {
    auto timer = create<Timer>(ms);
    timer->_isHeld = true;
    // Captures a reference, since a shared pointer inside the timer's own signal would keep it
    // alive forever.
    timer->fired.add([&timer = *timer, callback = std::move(callback)] {
        if (callback.isAlive())
            callback(timer);
        else
            timer.stop();
    });
    timer->start();
    return timer;
}

} // namespace platform
