/*
 * Runs everything on one thread: turn() delivers what is due, then pass() lets time go by until
 * the next frame, timer or limit. Other threads hand work over through post(), into a queue that
 * the mutex guards. With a stepped clock, pass() first settles work under way elsewhere and then
 * moves the clock itself. Sources, posted work, timers and frames run inside guard(), so what they
 * throw ends in report().
 */
#include "platform/runtime/Loop.h"

#include "platform/core/TypeName.h"
#include "platform/runtime/Error.h"
#include "platform/runtime/Timer.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <stdexcept>
#include <thread>

namespace platform {
namespace {

// Loops nest: a new one takes this place and gives it back when it ends, so they must end in
// reverse order.
Loop* currentLoop = nullptr;

constexpr double fastestFrameRate = 60;

/// Of two timers the one that is due first, and of two due at once the one that was started first.
constexpr auto isLater = [](const auto& a, const auto& b) {
    return a.time != b.time ? a.time > b.time : a.order > b.order;
};

double now() {
    return Clock::current().sinceStart();
}

std::string kindOf(const std::exception& exception) {
    const auto* own = dynamic_cast<const Error*>(&exception);
    return own ? own->kind() : typeName(typeid(exception));
}

} // namespace

Loop::Loop(SteppedClock* stepped)
    : _stepped(stepped), _former(std::exchange(currentLoop, this)), _frameBeat(now()), _lastFrame(now()) {}

Loop::~Loop() {
    // Joins the threads while the queue and the mutex still stand, because work that is ending
    // calls post().
    _workers.reset();
    currentLoop = _former;
}

Loop& Loop::current() {
    if (!currentLoop)
        throw std::logic_error("There is no loop");
    return *currentLoop;
}

void Loop::run() {
    while (!_isStopped) {
        turn();
        pass(nextFrame());
    }
}

// Takes at least one turn, even for 0 ms, and tests the condition after each turn before it looks
// at the time.
bool Loop::runUntil(const std::function<bool()>& condition, double ms) {
    const double end = now() + ms;
    turn();
    while (!condition()) {
        if (now() >= end)
            return false;
        pass(end);
        turn();
    }
    return true;
}

void Loop::setFrameRate(double rate) {
    _frameRate = std::min(rate, fastestFrameRate);
}

void Loop::addSource(LoopSource& source) {
    const std::lock_guard lock(_mutex);
    _sources.push_back(&source);
}

void Loop::removeSource(LoopSource& source) {
    const std::lock_guard lock(_mutex);
    std::erase(_sources, &source);
}

void Loop::post(std::function<void()> work) {
    const std::lock_guard lock(_mutex);
    _posted.push_back(std::move(work));
    _postedCondition.notify_one();
    // The loop may be waiting on the condition or in a source, and the caller can't tell which, so
    // both are woken.
    for (LoopSource* source : _sources)
        source->wake();
}

void Loop::background(std::function<std::function<void()>()> work) {
    if (!_workers) {
        const unsigned processors = std::max(2u, std::thread::hardware_concurrency());
        // In steps of time, all results come in the order in which they were asked for.
        _workers = std::make_unique<Workers>(_stepped ? 1 : processors - 1);
    }
    ++_inBackground;
    _workers->add([this, work = std::move(work), arrival = nextArrival()]() mutable {
        std::function<void()> finish;
        try {
            finish = work();
        } catch (...) {
            // An exception must not leave a worker's thread, so it travels as a function that
            // throws it again on the loop.
            finish = [thrown = std::current_exception()] { std::rethrow_exception(thrown); };
        }
        // Asked for at 1000 with a minimum of 200, a result handed over at 1050 waits 150 ms more.
        // The count falls before that wait, or settle() would hold a stepped clock still.
        post([this, work = std::move(work), finish = std::move(finish), arrival] {
            --_inBackground;
            if (finish && arrival > now())
                after(arrival - now(), finish);
            else if (finish)
                finish();
        });
    });
}

double Loop::nextArrival() {
    return now() + (onResultAwaited ? onResultAwaited() : 0);
}

void Loop::guard(const std::function<void()>& work) {
    const Dispatch dispatch;
    try {
        work();
    } catch (...) {
        report(std::current_exception());
    }
}

// Works only inside a catch block, where the bare throw has an exception to pass on.
void reportCaught() {
    Loop::current().guard([] { throw; });
}

void Loop::report(std::exception_ptr thrown) {
    UncaughtError error{thrown};
    try {
        uncaughtError.dispatch(error);
    } catch (...) {
        std::fputs("An error was thrown while another was being reported\n", stderr);
    }
    if (error.isHandled)
        return;
    try {
        std::rethrow_exception(thrown);
    } catch (const std::exception& exception) {
        std::fprintf(stderr, "Uncaught %s: %s\n", kindOf(exception).c_str(), exception.what());
    } catch (...) {
        std::fputs("Uncaught error of an unknown kind\n", stderr);
    }
}

void Loop::turn() {
    pollSources();
    runPosted();
    runTimers();
    if (now() >= nextFrame())
        runFrame();
}

void Loop::pollSources() {
    // By index, because poll() may add a source, and growing the vector would spoil iterators.
    for (std::size_t index = 0; index < _sources.size(); ++index)
        guard([&] { _sources[index]->poll(); });
}

void Loop::runPosted() {
    std::vector<std::function<void()>> posted;
    {
        const std::lock_guard lock(_mutex);
        // Taken out before running, so that work can itself call post() without locking the mutex
        // twice; what it posts waits for the next run.
        posted.swap(_posted);
    }
    for (const auto& work : posted)
        guard(work);
}

std::uint64_t Loop::schedule(const std::shared_ptr<Timer>& timer, bool isHeld) {
    _timers.push_back({now() + timer->delay(), ++_timerOrder, timer, isHeld ? timer : nullptr});
    std::push_heap(_timers.begin(), _timers.end(), isLater);
    return _timerOrder;
}

void Loop::runTimers() {
    // A timer of 0 ms that starts again while it fires gets a higher number and is put aside;
    // otherwise this run might never end.
    const std::uint64_t newest = _timerOrder;
    std::vector<Due> startedMeanwhile;
    while (!_timers.empty() && _timers.front().time <= now()) {
        std::pop_heap(_timers.begin(), _timers.end(), isLater);
        const Due due = std::move(_timers.back());
        _timers.pop_back();
        if (due.order > newest) {
            startedMeanwhile.push_back(due);
            continue;
        }
        const auto timer = due.timer.lock();
        // A timer stopped and started again leaves its old entry in the heap. With entry 4 there
        // and _order now 9, only 9 fires.
        if (timer && timer->_isRunning && timer->_order == due.order)
            guard([&] { timer->fire(); });
    }
    for (Due& due : startedMeanwhile) {
        _timers.push_back(std::move(due));
        std::push_heap(_timers.begin(), _timers.end(), isLater);
    }
}

// At 50 frames a second after a beat of 1000, a frame at 1030 sets the beat to 1020, and the next
// is due at 1040. One at 1100 sets it to 1080, so only one more is due at once.
void Loop::runFrame() {
    const double passed = now() - std::exchange(_lastFrame, now());
    // A late frame moves the beat on; it is not made up for.
    _frameBeat = std::max(nextFrame(), now() - 1000 / _frameRate);
    guard([&] { onFrame(passed / 1000); });
}

void Loop::pass(double limit) {
    double next = std::min(limit, nextFrame());
    if (!_timers.empty())
        next = std::min(next, _timers.front().time);
    if (_stepped) {
        settle();
        _stepped->advance(std::max(0.0, next - now()));
    } else if (const double ms = next - now(); ms > 0) {
        wait(ms);
    }
}

void Loop::settle() {
    const auto isBusy = [](const LoopSource* source) { return source->isBusy(); };
    // Results lower the count only when runPosted() runs them, so the queue must be emptied here;
    // timers and frames don't run meanwhile.
    while (_inBackground > 0 || std::any_of(_sources.begin(), _sources.end(), isBusy)) {
        wait(1);
        pollSources();
        runPosted();
    }
}

void Loop::wait(double ms) {
    // The latest first: the window, which always waits, is there from the start.
    for (auto source = _sources.rbegin(); source != _sources.rend(); ++source)
        if ((*source)->wait(ms))
            return;
    std::unique_lock lock(_mutex);
    _postedCondition.wait_for(lock, std::chrono::duration<double, std::milli>(ms), [&] { return !_posted.empty(); });
}

} // namespace platform
