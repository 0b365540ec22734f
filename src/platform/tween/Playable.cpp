/*
 * Takes a playable from waiting through playing to ended as its parent's time moves on. restart()
 * rewinds it and puts it on the root of its unit; from then on advanceTo() turns the parent's time
 * into its own and runs onStart, begin(), show() and onComplete in that order.
 */
#include "platform/tween/Playable.h"

#include "platform/tween/RootTimeline.h"

#include <algorithm>

namespace platform {
namespace {

/// Times are sums of many frames, so that what should meet misses by a hair.
constexpr double tolerance = 1e-9;
constexpr double slowest = 1e-4;

} // namespace

Playable::Playable(PlayOptions options)
    : onStart(std::move(options.onStart)), onComplete(std::move(options.onComplete)), _delay(options.delay),
      _unit(options.unit) {}

void Playable::play() {
    if (!isPlaying())
        restart();
}

void Playable::restart() {
    RootTimeline& root = RootTimeline::of(_unit);
    rewind();
    placeAt(root.time());
    root.add(*this);
}

void Playable::setTimeScale(double scale) {
    scale = std::max(scale, slowest);
    // Moves the start so that the time reached stays the same: started at 0 and now at 4, a change
    // from 1 to 2 puts the start at 2, and (4 - 2) * 2 is 4 again.
    if (_state == State::playing)
        _startTime = _parentTime - (_parentTime - _startTime) * _timeScale / scale;
    _timeScale = scale;
}

void Playable::advanceTo(double parentTime) {
    const double time = (parentTime - _startTime) * _timeScale;
    if (_state == State::ended || time < -tolerance)
        return;
    _parentTime = parentTime;
    if (_state == State::waiting) {
        _state = State::playing;
        onStart();
        begin();
    }
    const double end = duration();
    const bool isAtEnd = time + tolerance >= end;
    // A callback may have killed or restarted it, at each step.
    if (_state == State::playing)
        show(isAtEnd ? end : std::max(time, 0.0));
    if (_state != State::playing || !isAtEnd)
        return;
    // Set before the call, so that a restart from within onComplete isn't undone.
    _state = State::ended;
    const auto complete = onComplete;
    complete();
}

std::shared_ptr<Playable> delayedCall(double seconds, Callback<void()> callback) {
    auto call = create<Playable>(PlayOptions{.delay = seconds, .onComplete = std::move(callback)});
    call->play();
    return call;
}

} // namespace platform
