#pragma once

#include <atomic>
#include <ctime>
#include <string>

namespace server {

/// As in "2026-12-24T18:00:00Z".
std::string dateText(std::time_t time);

/// The date that players are told. It can be set, for trying out what takes days. Sessions end by the real time.
class Date {
public:
    /// Takes a date in UTC, such as "2026-12-24" or "2026-12-24T18:00", from which the time goes on; or "now" for the
    /// real one. Throws std::invalid_argument when it doesn't understand.
    void set(const std::string& text);

    /// Has the time stand still at that one, in seconds since the epoch, until it is told the next. So who plays in
    /// steps meets the same dates each time.
    void stopAt(std::time_t time) { _stoppedAt = time; }

    std::time_t now() const { return _stoppedAt ? _stoppedAt.load() : std::time(nullptr) + _ahead; }
    std::string text() const { return dateText(now()); }

private:
    /// In seconds.
    std::atomic<std::time_t> _ahead = 0;
    /// 0 while the time goes on.
    std::atomic<std::time_t> _stoppedAt = 0;
};

} // namespace server
