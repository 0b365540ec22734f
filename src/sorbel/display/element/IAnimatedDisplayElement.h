#pragma once

#include "platform/core/Callback.h"
#include "sorbel/display/element/IDisplayElement.h"

namespace sorbel {

struct AnimationEvents {
    /// Bubbles from an animated element when its animation has ended after the last play. The data has the element as
    /// `animatedObject` and the animation as `animationName`.
    static inline const EventType COMPLETE = "Animation_COMPLETE";
};

/// An element with named animations, frame by frame. They move only while somebody ticks the element.
class IAnimatedDisplayElement : public virtual IDisplayElement {
public:
    using AnimationCallback = Callback<void(IAnimatedDisplayElement&)>;

    /// Plays an animation from its start, and calls back after its last play.
    virtual void startAnimation(std::string_view name, int times = once, AnimationCallback onComplete = {}) = 0;
    virtual bool hasAnimation(std::string_view name) const = 0;
    /// Seconds that one play of the current animation takes.
    virtual double getAnimationDuration() const = 0;
    virtual bool isPlayingCurrentAnimation() const = 0;
    virtual void stopCurrentAnimation() = 0;
    virtual void pauseCurrentAnimation() = 0;
    virtual void playCurrentAnimation() = 0;
};

} // namespace sorbel
