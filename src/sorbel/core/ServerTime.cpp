/*
 * Keeps the game's time as the date of the process start plus the milliseconds passed since.
 * update() measures each frame and requests a new server date after a jump, which setTime() then
 * takes. Until one is taken, the time goes on from the old start date.
 */
#include "sorbel/core/ServerTime.h"

#include "platform/core/Log.h"
#include "platform/runtime/Clock.h"
#include "sorbel/core/DateUtils.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace sorbel {
namespace {

constexpr double shortestTick = 10;
constexpr double longestTick = 1000;

double msSinceStart() {
    return std::floor(Clock::current().sinceStart());
}

} // namespace

ServerTime& ServerTime::instance() {
    static ServerTime time;
    return time;
}

ServerTime::ServerTime()
    : _startDate(std::floor(Clock::current().wallTime()) - msSinceStart()), _tick(shortestTick),
      _lastFrame(msSinceStart()) {}

double ServerTime::time() const {
    return _startDate + msSinceStart();
}

bool ServerTime::isFuture(double time) const {
    constexpr double minute = 60'000, greatestDifference = 10 * minute;
    return time > this->time() + greatestDifference;
}

bool ServerTime::setTime(std::string_view date) {
    if (!_isRequested)
        return true;
    try {
        // At 400 ms since the start, a date of 1000000 gives a start date of 999600; 100 ms later
        // time() is 1000100.
        _startDate = parseW3CDTF(date) - msSinceStart();
    } catch (const std::exception& error) {
        logError("Date parsing error: {}", error.what());
        // The request still stands, so the next date is tried as well.
        return false;
    }
    _tick = shortestTick;
    // Restarts the measuring, or time that passed before the date came could make the next
    // update() request another.
    _lastFrame = msSinceStart();
    _isReady = true;
    _isRequested = false;
    return true;
}

void ServerTime::update() {
    const double now = msSinceStart();
    const double passed = now - std::exchange(_lastFrame, now);
    if (_isReady && (passed > longestTick || passed < -shortestTick)) {
        _isReady = false;
        _isRequested = true;
    }
    // A frame of 3 ms counts as 10, one of 2500 ms as 1000, and a jump backwards as 10.
    _tick = static_cast<std::uint32_t>(std::clamp(passed, shortestTick, longestTick));
}

void ServerTime::onResume() {
    _isReady = false;
    _isRequested = true;
}

} // namespace sorbel
