#include "sorbel/core/ServerTime.h"

#include "platform/core/Log.h"
#include "platform/runtime/Clock.h"
#include "sorbel/core/DateUtils.h"

#include <algorithm>
#include <cmath>

namespace sorbel {
namespace {

constexpr double shortestTick = 10;
constexpr double longestTick = 1000;

double wholeMsSinceStart() {
    return std::floor(Clock::current().sinceStart());
}

} // namespace

ServerTime& ServerTime::instance() {
    static ServerTime time;
    return time;
}

ServerTime::ServerTime() : _time(Clock::current().wallTime()), _tick(shortestTick), _lastFrame(wholeMsSinceStart()) {}

bool ServerTime::setTime(std::string_view date) {
    if (!_isRequested)
        return true;
    try {
        _time = parseW3CDTF(date);
    } catch (const std::exception& error) {
        logError("Date parsing error: {}", error.what());
        return false;
    }
    _tick = shortestTick;
    _lastFrame = wholeMsSinceStart();
    _isReady = true;
    _isRequested = false;
    return true;
}

void ServerTime::update() {
    const double now = wholeMsSinceStart();
    const double passed = now - _lastFrame;
    if (_isReady && (passed > longestTick || passed < -shortestTick)) {
        _isReady = false;
        _isRequested = true;
    }
    _tick = static_cast<std::uint32_t>(std::clamp(passed, shortestTick, longestTick));
    _time += _tick;
    _lastFrame = now;
}

void ServerTime::onResume() {
    _isReady = false;
    _isRequested = true;
}

} // namespace sorbel
