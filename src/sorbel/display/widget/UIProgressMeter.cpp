/*
 * Shows a share by scaling one child and clipping another. Set-up, direct values and tweens all
 * end in showProgress(), which keeps the stored share from 0 to 1. A new value first ends the
 * tween under way, so that two never pull at the bar.
 */
#include "sorbel/display/widget/UIProgressMeter.h"

#include "platform/tween/Tween.h"
#include "sorbel/core/MathUtils.h"

namespace sorbel {

void UIProgressMeter::setUp() {
    _meter = element()->getChildElementByName("meter");
    _clippedMeter =
        std::dynamic_pointer_cast<IClippableDisplayElementContainer>(element()->getChildElementByName("clippedMeter"));
    // Brings up a value that was set before the children were found.
    showProgress(_progress);
}

void UIProgressMeter::setProgress(double progress) {
    cancelAnimation();
    _targetValue = progress;
    showProgress(progress);
}

void UIProgressMeter::showProgress(double progress) {
    _progress = clamp(progress, 0, 1);
    if (!_meter)
        return;
    if (_direction == Direction::horizontal)
        _meter->setScaleX(_progress);
    else
        _meter->setScaleY(_progress);
    if (!_clippedMeter)
        return;
    // An empty bar keeps a sliver, so that it can be seen where it begins.
    constexpr double sliver = 0.01;
    // A width of 200 is clipped to 50 at 0.25, and to 2 at 0.
    Rect shown = _meter->getBounds(*_meter);
    shown.width *= progress == 0 ? sliver : _progress;
    _clippedMeter->setClipRect(shown);
}

void UIProgressMeter::setNextValue(double value, double seconds) {
    cancelAnimation();
    _targetValue = value;
    // The tween writes through showProgress(), as setProgress() would end it at its first step.
    Tween::to(this, seconds, {{"progress", value}}, {.onComplete = bound<&UIProgressMeter::onAnimationComplete>(this)});
}

void UIProgressMeter::cancelAnimation() {
    Tween::killAllOf(*this);
}

void UIProgressMeter::dispose() {
    cancelAnimation();
    UIContainerView::dispose();
}

} // namespace sorbel
