#pragma once

#include "platform/core/Callback.h"
#include "platform/core/Class.h"

namespace platform {

enum class TimeUnit { seconds, frames };

struct PlayOptions {
    double delay = 0;
    TimeUnit unit = TimeUnit::seconds;
    Callback<void()> onStart = {};
    Callback<void()> onComplete = {};
};

/// What plays on the tween clock: a tween, a timeline, or by itself a call after a delay. Once playing it needs no
/// other owner; keep it to kill it or to play it again.
class Playable : public Described<Playable, Object> {
public:
    explicit Playable(PlayOptions options = {});

    /// Starts after the delay. Goes on when it plays already; one that has ended starts over.
    void play();
    /// Starts over, the delay included, with the next tick of the clock.
    void restart();
    /// Stops where it is. Nothing is called any more.
    void kill() { _state = State::ended; }
    bool isPlaying() const { return _isOnRoot && _state != State::ended; }

    /// 2 plays twice as fast, from now on. The delay always keeps its length.
    void setTimeScale(double scale);

    Callback<void()> onStart;
    Callback<void()> onComplete;

protected:
    /// In the unit that it was made for, at a time scale of 1.
    virtual double duration() const { return 0; }
    /// Runs when the delay is over, before the first show().
    virtual void begin() {}
    virtual void show(double) {}
    virtual void rewind() { _state = State::waiting; }

private:
    friend class RootTimeline;
    friend class Timeline;
    friend class Tween;

    enum class State { waiting, playing, ended };

    void placeAt(double time) { _startTime = time + _delay; }
    void advanceTo(double parentTime);

    double _delay;
    TimeUnit _unit;
    State _state = State::ended;
    bool _isOnRoot = false;
    double _timeScale = 1;
    /// In the time of what this plays on, as is the time that it was last advanced to.
    double _startTime = 0;
    double _parentTime = 0;
};

/// Calls back once after so many seconds of the tween clock, never inside this call.
std::shared_ptr<Playable> delayedCall(double seconds, Callback<void()> callback);

} // namespace platform
