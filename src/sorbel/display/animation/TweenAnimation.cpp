/*
 * Builds a timeline from a layout's animation and plays it as often as asked. createTimeline()
 * makes a track for each property and a tween for each keyframe. TweenAnimation holds on to the
 * result, and onTimelineComplete() starts the same timeline again until the count runs out, then
 * raises signalComplete.
 */
#include "sorbel/display/animation/TweenAnimation.h"

#include "platform/core/Log.h"

namespace sorbel {

namespace {

/// A layout may name what its element hasn't got. That takes its time, and moves nothing.
bool canMove(const TweenTarget& target, const TweenAnimationProperty& moved) {
    const Object* object = target.get();
    const Property* property = object ? object->objectClass().property(moved.type) : nullptr;
    // Warns only when there is an object: a target that is gone also can't be moved, but says
    // nothing about the layout.
    if (object && !(property && property->set))
        logWarn("{} has no property {} that an animation could move", object->objectClass().name(), moved.type);
    return property && property->set;
}

} // namespace

std::shared_ptr<Timeline> createTimeline(const TweenAnimationDescription& animation, const TweenTarget& target,
                                         PlayOptions options, double playbackSpeed) {
    const auto timeline = create<Timeline>(std::move(options));
    for (const TweenAnimationProperty& property : animation.properties) {
        const auto track = create<Timeline>();
        const bool isMoving = canMove(target, property);
        for (const TweenAnimationKeyframe& keyframe : property.keyframes) {
            // At a speed of 2 a duration of 300 becomes 150. The test also keeps a speed of 0 out
            // of the division.
            const double duration = playbackSpeed > 0 ? keyframe.duration / playbackSpeed : 0;
            std::vector<TweenValue> values;
            if (isMoving)
                values.emplace_back(property.type, keyframe.path);
            track->append(create<Tween>(target, duration, std::move(values)));
        }
        timeline->insert(track);
    }
    return timeline;
}

void TweenAnimation::playAnimationOnTarget(TweenTarget target, int times, double delay, double playbackSpeed) {
    // _timesLeft serves whichever timeline is current, so the old one has to go before the count
    // is set anew.
    if (_timeline)
        _timeline->kill();
    _target = target;
    _timesLeft = times;
    _timeline =
        createTimeline(*_description, target,
                       {.delay = delay, .onComplete = bound<&TweenAnimation::onTimelineComplete>(this)}, playbackSpeed);
    _timeline->play();
}

void TweenAnimation::onTimelineComplete() {
    // Asked for 3 plays, the count goes to 2 and 1, each starting another play, and then to 0,
    // which ends it. An endless animation never touches the count.
    if (_timesLeft == endless || --_timesLeft > 0)
        _timeline->play();
    else
        signalComplete.dispatch();
}

void TweenAnimation::stop() {
    if (!_timeline || !_timeline->isPlaying())
        return;
    _timeline->kill();
    // _target is set wherever _timeline is, so it holds a value here, but the object behind it may
    // be gone.
    if (const Object* target = _target->get())
        Tween::completeAllOf(*target);
}

} // namespace sorbel
