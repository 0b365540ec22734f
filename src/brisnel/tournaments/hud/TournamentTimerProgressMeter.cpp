/*
 * Turns a start and an end into a progress bar, a colour and a countdown. Setting the range starts
 * the tick, and each tick works everything out again from the server's clock, so a late one adds
 * no error.
 */
#include "brisnel/tournaments/hud/TournamentTimerProgressMeter.h"

#include "brisnel/common/NumberUtils.h"
#include "brisnel/ui/Tint.h"
#include "sorbel/core/ServerTime.h"

#include <algorithm>

namespace brisnel {

void TournamentTimerProgressMeter::onInitialize() {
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
    const double now = ServerTime::instance().time();
    setProgress(now >= _end ? 1 : (now - _start) / (_end - _start));
    // A tournament of one hour is green for 30 minutes, yellow until 45, and then red.
    tintPictures(*_meterBackingFill, progress() < 0.5 ? green : progress() < 0.75 ? yellow : red);
    showTimeLeft(std::max(0.0, _end - now));
    // The flag changes before the signal goes out, so a handler that sets another range already in
    // the past doesn't cause a second one.
    const bool wasComplete = std::exchange(_isComplete, now >= _end);
    if (_isComplete && !wasComplete)
        completed.dispatch();
}

void TournamentTimerProgressMeter::showTimeLeft(double ms) {
    using namespace NumberUtils;
    const TimeSpan left = getDaysHoursMinutesSecondsFromMilliseconds(ms);
    // The largest unit that isn't zero picks the text: 25 hours are one day and one hour, and take
    // the first.
    const char* const text = left.days > 0    ? "tournaments_timer_more_than_a_day"
                             : left.hours > 0 ? "tournaments_timer_more_than_an_hour"
                                              : "tournaments_timer";
    _text->setTextWithParameters(text, record({{"days", left.days},
                                               {"hours", toDoubleDigitsString(left.hours)},
                                               {"minutes", toDoubleDigitsString(left.minutes)},
                                               {"seconds", toDoubleDigitsString(left.seconds)}}));
}

} // namespace brisnel
