#pragma once

#include <cstdint>
#include <string_view>

namespace sorbel {

/// The clock that the whole game compares its times with, and that all it saves is dated by. It takes the server's date
/// when it may have lost track: at the start, after a pause and after a long frame. From there it goes on by itself,
/// also in the background and while the device sleeps.
class ServerTime {
public:
    static ServerTime& instance();

    /// Starts at the device's time.
    ServerTime();

    /// Whole milliseconds since the epoch.
    double time() const;
    /// Whether a time is yet to come. What is said to have happened then was noted by a clock that was wrong, and
    /// counts as if nobody knew when. Clocks may differ by some minutes.
    bool isFuture(double time) const;
    /// What the last frame counted for, in milliseconds: from 10 to 1000.
    std::uint32_t tick() const { return _tick; }

    /// Whether the time is the server's, with no jump or pause since.
    bool isServerTimeReady() const { return _isReady; }
    /// Whether the next date from the server is to be taken.
    bool isTimeRequested() const { return _isRequested; }
    /// Takes the server's date, if one was requested. False when it can't be read.
    bool setTime(std::string_view date);

    /// Counts a frame.
    void update();
    void onPause() { _isReady = false; }
    void onResume();

private:
    bool _isReady = false;
    bool _isRequested = true;
    /// The date when the process started.
    double _startDate;
    std::uint32_t _tick;
    /// In milliseconds since the start.
    double _lastFrame;
};

} // namespace sorbel
