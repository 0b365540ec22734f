/*
 * Moves properties of an object along paths, and keeps a list of the tweens of each object so that
 * they can be stopped or completed together. The constructor looks up the properties, begin()
 * reads where they stand, and show() writes a new value for each one. Tweens enter the list when
 * made and leave it when destroyed, so it holds plain pointers and keeps nothing alive.
 */
#include "platform/tween/Tween.h"

#include "platform/core/Find.h"
#include "platform/runtime/Error.h"

#include <fmt/format.h>

#include <algorithm>
#include <unordered_map>

namespace platform {
namespace {

using TweensByTarget = std::unordered_map<const Object*, std::vector<Tween*>>;

/// Every tween there is, in the order of making. Never destroyed, since tweens may outlive everything else.
TweensByTarget& tweensByTarget() {
    static auto& tweens = *new TweensByTarget;
    return tweens;
}

const Property& writable(const Object& target, std::string_view name) {
    const Property* property = target.objectClass().property(name);
    if (!property || !property->set)
        throw Error(fmt::format("{} has no property {} that a tween could write", target.objectClass().name(), name));
    return *property;
}

/// The place on a line of quadratic curves. They meet half-way between the values that pull at them.
double placeOn(const std::vector<double>& path, double start, double t) {
    if (path.size() == 1)
        return start + (path[0] - start) * t;
    // Each value but the last pulls at one curve. From 0 along {10, 20, 30} there are two, which
    // meet at 15; t = 0.25 is half-way along the first: 0.5 * 10 + 0.25 * 15 = 8.75.
    const std::size_t curves = path.size() - 1;
    // At t = 1 the product equals the number of curves, which would be one too many. An ease that
    // goes past 0 or 1 stays on the outer curve and extends it.
    const std::size_t curve = std::min(static_cast<std::size_t>(std::max(t, 0.0) * curves), curves - 1);
    const double from = curve == 0 ? start : (path[curve - 1] + path[curve]) / 2;
    const double to = curve == curves - 1 ? path.back() : (path[curve] + path[curve + 1]) / 2;
    const double along = t * curves - curve;
    const double left = 1 - along;
    return left * left * from + 2 * left * along * path[curve] + along * along * to;
}

} // namespace

Tween::Tween(TweenTarget target, double seconds, std::vector<TweenValue> values, TweenOptions options)
    : Described(PlayOptions{.delay = options.delay, .onComplete = std::move(options.onComplete)}),
      _target(std::move(target)), _duration(std::max(seconds, 0.0)), _ease(options.ease) {
    if (const Object* object = _target.get())
        for (TweenValue& value : values)
            if (!value.path.empty())
                _tracks.push_back({&writable(*object, value.property), 0, std::move(value.path)});
    // Comes last: when writable() throws, no destructor runs that could take the pointer out
    // again.
    tweensByTarget()[_target._object].push_back(this);
}

Tween::~Tween() {
    // Looks under the bare address, since get() gives none once the object is gone.
    const auto ofTarget = tweensByTarget().find(_target._object);
    std::erase(ofTarget->second, this);
    if (ofTarget->second.empty())
        tweensByTarget().erase(ofTarget);
}

std::shared_ptr<Tween> Tween::to(TweenTarget target, double seconds, std::vector<TweenValue> values,
                                 TweenOptions options) {
    const Dispatch dispatch;
    auto tween = create<Tween>(std::move(target), seconds, std::move(values), std::move(options));
    tween->killOthers();
    tween->play();
    // Its start is the root's present time, so this one step begins, shows and completes it.
    if (tween->_duration == 0 && tween->_delay <= 0)
        tween->advanceTo(tween->_startTime);
    return tween;
}

void Tween::killOthers() {
    if (const Object* target = _target.get())
        for (Tween* other : tweensByTarget()[target])
            if (other != this && other->_isOnRoot)
                other->kill();
}

/// A copy, since the callbacks of the one may end the other.
std::vector<Tween*> Tween::unendedOf(const Object& target) {
    std::vector<Tween*> unended;
    if (const auto* all = findIn(tweensByTarget(), &target))
        std::ranges::copy_if(*all, std::back_inserter(unended),
                             [](const Tween* tween) { return tween->_state != State::ended; });
    return unended;
}

void Tween::killAllOf(const Object& target) {
    for (Tween* tween : unendedOf(target))
        tween->kill();
}

void Tween::completeAllOf(const Object& target) {
    const Dispatch dispatch;
    for (Tween* tween : unendedOf(target)) {
        // The tweens of an object that died remain for a while, and a new one can lie where it lay.
        if (tween->_state == State::ended || !tween->_target.get())
            continue;
        // Set first, so that a callback that completes the same object again skips this one.
        tween->_state = State::ended;
        // Works without begin() too: at the end of the way the start value no longer counts.
        tween->show(tween->_duration);
        const auto complete = tween->onComplete;
        complete();
    }
}

void Tween::begin() {
    if (const Object* target = _target.get())
        for (Track& track : _tracks)
            track.start = track.property->get(*target).number();
}

void Tween::show(double time) {
    Object* const target = _target.get();
    if (!target) {
        // Once killed, advanceTo() doesn't go on to onComplete.
        kill();
        return;
    }
    // The end is exactly 1 whatever the ease gives, and a duration of 0 is never divided by.
    const double way = time < _duration ? _ease(time / _duration) : 1;
    for (const Track& track : _tracks)
        track.property->set(*target, placeOn(track.path, track.start, way));
}

} // namespace platform
