#pragma once

#include "platform/runtime/Timer.h"

namespace platform {

/// Calls back once after a delay. It is a member of whoever waits: when it is set anew, and when it ends, the former
/// call doesn't come.
class Alarm {
public:
    void set(double ms, Callback<void()> callback) {
        _timer = create<Timer>(ms, 1);
        _timer->fired.add(std::move(callback));
        _timer->start();
    }
    void stop() { _timer = nullptr; }
    bool isSet() const { return _timer && _timer->isRunning(); }

private:
    std::shared_ptr<Timer> _timer;
};

} // namespace platform
