#pragma once

#include "platform/runtime/Clock.h"

namespace platform {

/// The device's clock, set to another date for as long as this stands.
class SetClock : public Clock {
public:
    explicit SetClock(double wallTime) : _ahead(wallTime - _device.wallTime()) {}

    double wallTime() const override { return _device.wallTime() + _ahead; }
    double sinceStart() const override { return _device.sinceStart(); }

private:
    const Clock& _device = current();
    double _ahead;
    Replacement _replacement{*this};
};

} // namespace platform
