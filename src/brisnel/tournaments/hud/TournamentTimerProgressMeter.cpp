#include "brisnel/tournaments/hud/TournamentTimerProgressMeter.h"

#include "brisnel/ui/Tint.h"
#include "sorbel/core/ServerTime.h"

#include <fmt/format.h>

#include <algorithm>

namespace brisnel {

void TournamentTimerProgressMeter::onInitialize() {
    Described::onInitialize();
    addTickHandler(_timer);
}

void TournamentTimerProgressMeter::setTimeRange(double start, double end) {
    _start = start;
    _end = end;
    _timer.start();
    refresh();
}

void TournamentTimerProgressMeter::refresh() {
    constexpr std::uint32_t green = 0x00FF00, yellow = 0xFFFF00, red = 0xFF0000;
    const double now = sorbel::ServerTime::instance().time();
    setProgress(now >= _end ? 1 : (now - _start) / (_end - _start));
    tintPictures(*_backing, progress() < 0.5 ? green : progress() < 0.75 ? yellow : red);
    showTimeLeft(std::max(0.0, _end - now));
    const bool wasComplete = std::exchange(_isComplete, now >= _end);
    if (_isComplete && !wasComplete)
        completed.dispatch();
}

void TournamentTimerProgressMeter::showTimeLeft(double ms) {
    const auto seconds = static_cast<std::int64_t>(ms / 1000);
    const std::int64_t days = seconds / 86'400, hours = seconds / 3600 % 24;
    const auto twoDigits = [](std::int64_t number) { return fmt::format("{:02}", number); };
    const char* const text = days > 0    ? "tournaments_timer_more_than_a_day"
                             : hours > 0 ? "tournaments_timer_more_than_an_hour"
                                         : "tournaments_timer";
    _text->setTextWithParameters(text, platform::record({{"days", days},
                                                         {"hours", twoDigits(hours)},
                                                         {"minutes", twoDigits(seconds / 60 % 60)},
                                                         {"seconds", twoDigits(seconds % 60)}}));
}

} // namespace brisnel
