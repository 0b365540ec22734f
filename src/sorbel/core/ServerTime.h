#pragma once

#include <cstdint>
#include <string_view>

namespace sorbel {

/// The clock that the whole game compares its times with. It goes on by the frames, each counted as 10 to 1000 ms, and
/// takes the server's date when it has lost track: at the start, after a pause and after a long frame.
class ServerTime {
public:
    static ServerTime& instance();

    /// Starts at the device's time.
    ServerTime();

    /// Milliseconds since the epoch.
    double time() const { return _time; }
    /// What the last frame counted for, in milliseconds.
    std::uint32_t tick() const { return _tick; }

    /// Whether the time is the server's, with no jump or pause since.
    bool isServerTimeReady() const { return _isReady; }
    /// Whether the next date from the server is to be taken.
    bool isTimeRequested() const { return _isRequested; }
    /// Takes the server's date, if one was requested. False when it can't be read.
    bool setTime(std::string_view date);

    /// Moves the time on, once a frame.
    void update();
    void onPause() { _isReady = false; }
    void onResume();

private:
    bool _isReady = false;
    bool _isRequested = true;
    double _time;
    std::uint32_t _tick;
    /// The milliseconds since the start at the last frame.
    double _lastFrame;
};

} // namespace sorbel
