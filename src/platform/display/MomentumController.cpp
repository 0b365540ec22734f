#include "platform/display/MomentumController.h"

#include <algorithm>
#include <numbers>

namespace platform {
namespace {

constexpr double msPerFrame = 1000.0 / 60;
/// The share of the way to the finger that the list goes in a frame.
constexpr double followShare = 0.2;
/// What a frame leaves of the speed, when a glide begins and when it has all but ended.
constexpr double glideStart = 0.8;
constexpr double glideEnd = 0.9;

/// From one value to the other, faster at first.
double easeOut(double from, double to, double time) {
    const double progress = std::sin(std::numbers::pi / 2 * std::clamp(time, 0.0, 1.0));
    return from + (to - from) * progress;
}

} // namespace

void MomentumController::follow(PanGesture& gesture) {
    gesture.began.add(bound<&MomentumController::onTouchDown>(this));
    gesture.changed.add(bound<&MomentumController::onTouchUpdate>(this));
    gesture.ended.add(bound<&MomentumController::onTouchUp>(this));
}

void MomentumController::onTouchDown(double way) {
    _isTouched = true;
    _touchPosition += way;
    _position = _touchPosition;
}

void MomentumController::onTouchUpdate(double way) {
    if (!_isTouched)
        return;
    _touchPosition += way;
    _isGliding = false;
}

void MomentumController::onTouchUp() {
    _isTouched = false;
    _momentum = _startMomentum = _offset;
    _isGliding = _momentum != 0;
}

double MomentumController::update(double frameTime) {
    const double frames = frameTime / msPerFrame;
    if (_isGliding)
        _offset = glide(frames);
    else if (_isTouched)
        _offset = (_touchPosition - _position) * std::pow(followShare, 1 / frames);
    else
        _offset = 0;
    _position += _offset;
    return _offset;
}

double MomentumController::glide(double frames) {
    const double factor = easeOut(glideStart, glideEnd, 1 - _momentum / _startMomentum);
    return _momentum *= std::pow(factor, frames);
}

void MomentumController::reset() {
    _isGliding = false;
    _touchPosition = _position = _momentum = _startMomentum = _offset = 0;
}

} // namespace platform
