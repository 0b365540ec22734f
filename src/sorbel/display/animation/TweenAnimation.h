#pragma once

#include "platform/core/Signal.h"
#include "platform/core/Times.h"
#include "platform/tween/Timeline.h"
#include "platform/tween/Tween.h"
#include "sorbel/display/layout/DisplayStateDescription.h"

namespace sorbel {

/// The tween of a layout on a target, ready to play. At a speed of 0 or less it jumps to each of its values.
std::shared_ptr<Timeline> createTimeline(const TweenAnimationDescription& animation, const TweenTarget& target,
                                         PlayOptions options, double playbackSpeed = 1);

/// Plays the tween of a layout on any target. The tweens of display states play without it.
class TweenAnimation : public Described<TweenAnimation, Object> {
public:
    explicit TweenAnimation(std::shared_ptr<const TweenAnimationDescription> description)
        : _description(std::move(description)) {}

    /// Raised after the last of the plays that were asked for.
    Signal<> signalComplete;

    void playAnimationOnTarget(TweenTarget target, int times = once, double delay = 0, double playbackSpeed = 1);
    /// Takes all tweens of the target to their ends, those that others play on it too.
    void stop();

private:
    void onTimelineComplete();

    std::shared_ptr<const TweenAnimationDescription> _description;
    std::optional<TweenTarget> _target;
    std::shared_ptr<Timeline> _timeline;
    int _timesLeft = 0;
};

} // namespace sorbel
