/*
 * Reads the system's clocks in milliseconds and keeps the pointer through which the current clock
 * is found.
 */
#include "platform/runtime/Clock.h"

#include <ctime>
#include <utility>

namespace platform {
namespace {

double msOn(clockid_t clock) {
    timespec time;
    clock_gettime(clock, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

class RealClock : public Clock {
public:
    double wallTime() const override { return msOn(CLOCK_REALTIME); }
    // The 1 keeps the first reading above 0. Changes of the device's date don't move
    // CLOCK_BOOTTIME.
    double sinceStart() const override { return 1 + msOn(CLOCK_BOOTTIME) - _start; }

private:
    const double _start = msOn(CLOCK_BOOTTIME);
};

const RealClock realClock;
const Clock* currentClock = &realClock;

} // namespace

const Clock& Clock::current() {
    return *currentClock;
}

Clock::Replacement::Replacement(const Clock& clock) : _former(std::exchange(currentClock, &clock)) {}

// Replacements have to end in the reverse order of their making, since each puts back the clock it
// found.
Clock::Replacement::~Replacement() {
    currentClock = _former;
}

} // namespace platform
