/*
 * Plays a labelled animation of a flipbook a number of times and then reports its end. Endless
 * runs are left to the flipbook's own looping, while counted ones are restarted by onTick until
 * onCompleted finds that the last has ended.
 */
#include "sorbel/display/element/VitrelAnimatedDisplayElement.h"

namespace sorbel {

void VitrelAnimatedDisplayElement::startAnimation(std::string_view name, int times, AnimationCallback onComplete) {
    stopCurrentAnimation();
    if (!flipBook())
        return;
    flipBook()->gotoLabelAndPlay(name);
    flipBook()->setLooping(times == endless);
    flipBook()->completed.add(bound<&VitrelAnimatedDisplayElement::onCompleted>(this));
    _timesLeft = times;
    if (onComplete)
        _callback = std::move(onComplete);
}

void VitrelAnimatedDisplayElement::stopCurrentAnimation() {
    _timesLeft = 0;
    if (!flipBook())
        return;
    flipBook()->completed.remove(bound<&VitrelAnimatedDisplayElement::onCompleted>(this));
    flipBook()->stop();
}

void VitrelAnimatedDisplayElement::onTick(std::uint32_t deltaMs) {
    tell(&VitrelFlipBook::onTick, deltaMs);
    // With times two above once, this restarts the animation twice. onCompleted passes over the
    // ends before that, as the count is still above once.
    if (_timesLeft > once && ask(&VitrelFlipBook::isComplete)) {
        --_timesLeft;
        flipBook()->restartCurrentFrameClip();
    }
}

void VitrelAnimatedDisplayElement::onCompleted() {
    if (_timesLeft == endless || _timesLeft > once)
        return;
    dispatchEventWith(AnimationEvents::COMPLETE,
                      record({{"animatedObject", shared_from_this()}, {"animationName", flipBook()->currentLabel()}}),
                      true);
    // Has to come before the callback, or it would stop an animation that the callback starts.
    stopCurrentAnimation();
    // It may start another animation, with a callback of its own.
    std::exchange(_callback, nullptr)(*this);
}

void VitrelAnimatedDisplayElement::dispose() {
    // Comes first, while the flipbook is still there to be stopped and to lose its listener.
    stopCurrentAnimation();
    _callback = nullptr;
    Described::dispose();
}

} // namespace sorbel
