#pragma once

#include "platform/core/Signal.h"
#include "platform/runtime/Clock.h"
#include "platform/runtime/Workers.h"

#include <condition_variable>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <mutex>
#include <vector>

namespace platform {

/// An error that no one caught, on its way to whoever reports it.
struct UncaughtError {
    std::exception_ptr thrown;
    /// Set by a listener that has reported the error; otherwise the loop prints it.
    bool isHandled = false;
};

/// Something that brings events from outside: the window, the network, the sound device.
class LoopSource {
public:
    virtual ~LoopSource() = default;
    /// Delivers what has come in since the last turn. Never waits.
    virtual void poll() = 0;
    /// Whether work is under way that will end by itself, soon. A stepped clock stands still meanwhile.
    virtual bool isBusy() const { return false; }

    /// Waits until something comes in, wake() is called or the time is over, or for less. False when there is nothing
    /// to wait for. A source that can't wait is polled in every turn, but no turn comes just for it.
    virtual bool wait(double) { return false; }
    /// Ends a wait, from any thread; the next one when there is none.
    virtual void wake() {}
};

class Timer;

/// The one loop that everything runs on. A turn delivers, in this order: what the sources bring, what other threads
/// posted, the timers that are due, and the frame when it is time for one.
///
/// Each callback runs by itself: an error thrown out of it is reported once, and the loop goes on.
class Loop {
public:
    /// With a stepped clock the loop itself moves the time on.
    explicit Loop(SteppedClock* stepped = nullptr);
    ~Loop();

    /// The loop that timers and requests run on.
    static Loop& current();

    /// Runs until stop(). One that came before counts, too.
    void run();
    void stop() { _isStopped = true; }
    bool isStopped() const { return _isStopped; }
    bool isStepped() const { return _stepped; }
    /// Runs for that long, frame by frame.
    void advance(double ms) {
        runUntil([] { return false; }, ms);
    }
    /// Runs until the condition holds, or that long at the most. False when the time ran out first.
    bool runUntil(const std::function<bool()>& condition, double ms);

    /// Called once a frame with the seconds passed: the display's frame event and drawing.
    Callback<void(double)> onFrame;
    /// Frames a second, 60 at the most. Timers and sources keep their own time.
    void setFrameRate(double rate);
    double frameRate() const { return _frameRate; }

    void addSource(LoopSource& source);
    void removeSource(LoopSource& source);
    /// The loop's own source of that class, made when it is first asked for.
    template <class Source>
    Source& source();

    /// Runs a function on the loop in one of its next turns. The only operation that other threads may call.
    void post(std::function<void()> work);
    /// Runs a function on another thread, and then what it returned on the loop. What the two hold is let go on the
    /// loop. An error thrown by either is reported like any other.
    void background(std::function<std::function<void()>()> work);

    /// Asked for each result that comes from another thread or a server: how many milliseconds it takes at least. With
    /// a stepped clock everything would be there at once.
    std::function<double()> onResultAwaited;
    /// When the next result may arrive, at the earliest.
    double nextArrival();

    /// Calls a function as the loop does: what it throws is reported, not passed on.
    void guard(const std::function<void()>& work);
    Signal<UncaughtError&> uncaughtError;

private:
    friend class Timer;

    struct Due {
        double time;
        std::uint64_t order;
        std::weak_ptr<Timer> timer;
        /// Set for a timer that nobody else needs to hold.
        std::shared_ptr<Timer> held;
    };

    /// Has the timer fire after its delay. The answer tells this firing from those that a later call replaces.
    std::uint64_t schedule(const std::shared_ptr<Timer>& timer, bool isHeld);
    void turn();
    void pollSources();
    void runPosted();
    void runTimers();
    void runFrame();
    /// Lets the time pass until something is due, or until the limit.
    void pass(double limit);
    /// Waits for what is under way elsewhere, while a stepped clock stands still.
    void settle();
    void wait(double ms);
    double nextFrame() const { return _frameBeat + 1000 / _frameRate; }
    void report(std::exception_ptr thrown);

    SteppedClock* _stepped;
    Loop* _former;
    bool _isStopped = false;
    double _frameRate = 60;
    /// When the last frame was due, and when it came.
    double _frameBeat;
    double _lastFrame;
    /// The mutex guards changes, and reading from other threads.
    std::vector<LoopSource*> _sources;
    std::vector<std::unique_ptr<LoopSource>> _ownSources;
    std::vector<Due> _timers;
    std::uint64_t _timerOrder = 0;

    std::mutex _mutex;
    std::condition_variable _postedCondition;
    std::vector<std::function<void()>> _posted;

    int _inBackground = 0;
    std::unique_ptr<Workers> _workers;
};

template <class Source>
Source& Loop::source() {
    for (const auto& own : _ownSources)
        if (auto* known = dynamic_cast<Source*>(own.get()))
            return *known;
    auto made = std::make_unique<Source>();
    Source& source = *made;
    _ownSources.push_back(std::move(made));
    addSource(source);
    return source;
}

} // namespace platform
