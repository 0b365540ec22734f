#include "platform/runtime/Clock.h"

#include <chrono>
#include <utility>

namespace platform {
namespace {

class RealClock : public Clock {
public:
    double wallTime() const override { return sinceEpoch(std::chrono::system_clock::now()); }
    double sinceStart() const override { return 1 + sinceEpoch(std::chrono::steady_clock::now()) - _start; }

private:
    template <class Time>
    static double sinceEpoch(Time time) {
        return std::chrono::duration<double, std::milli>(time.time_since_epoch()).count();
    }

    const double _start = sinceEpoch(std::chrono::steady_clock::now());
};

const RealClock realClock;
const Clock* currentClock = &realClock;

} // namespace

const Clock& Clock::current() {
    return *currentClock;
}

Clock::Replacement::Replacement(const Clock& clock) : _former(std::exchange(currentClock, &clock)) {}

Clock::Replacement::~Replacement() {
    currentClock = _former;
}

} // namespace platform
