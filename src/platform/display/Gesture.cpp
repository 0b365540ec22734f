/*
 * Turns the touch events of a node into pans, holds and swipes. Gesture::onTouch() tracks whether
 * a touch began here and calls the hooks: began, then moved, then either ended or lost. Moves and
 * ends without such a beginning are ignored. Pans and swipes measure in window pixels, holds in
 * the node's own space.
 */
#include "platform/display/Gesture.h"

#include "platform/display/Stage.h"
#include "platform/runtime/Clock.h"

namespace platform {
namespace {

/// How far a finger can move, in units of the stage, that only taps: along a list, and across it.
constexpr double tremor = 8;
constexpr double fingerWidth = 44;
constexpr double shortestSwipe = 50;
constexpr double longestSwipeTime = 500;
/// How much farther a swipe goes one way than the other.
constexpr double straightness = 2;

Matrix toPixels(const Touch& touch) {
    return touch.target()->stage()->toPixels();
}

Point pixelOf(const Touch& touch) {
    return toPixels(touch) * touch.position;
}

} // namespace

void Gesture::onCreated() {
    _node->addEventListener(TouchEvent::touch, bound<&Gesture::onTouch>(this));
}

void Gesture::dispose() {
    // The exchange makes a second call harmless, such as the destructor's after an explicit
    // dispose().
    if (const auto node = std::exchange(_node, nullptr))
        node->removeEventListener(TouchEvent::touch, bound<&Gesture::onTouch>(this));
}

void Gesture::onTouch(TouchEvent& event) {
    const Touch* touch = event.touchOn(*_node);
    if (!touch)
        return;
    // Checked before the phase, so a touch taken by another ends as lost even when the finger
    // lifts.
    if (touch->isLostTo(*this)) {
        if (std::exchange(_isTouched, false))
            onTouchLost();
    } else if (touch->phase == TouchPhase::began) {
        _isTouched = true;
        onTouchBegan(*touch);
    } else if (touch->phase == TouchPhase::moved && _isTouched) {
        onTouchMoved(*touch);
    } else if (touch->phase == TouchPhase::ended && std::exchange(_isTouched, false)) {
        onTouchEnded();
    }
    // Asked after the hooks, because onTouchMoved() may just have turned the touch into a pan.
    if (_isTouched && isExclusive())
        event.giveTo(*this);
}

void PanGesture::onTouchBegan(const Touch& touch) {
    _isPanning = false;
    _reported = pixelOf(touch);
}

void PanGesture::onTouchMoved(const Touch& touch) {
    const Point position = pixelOf(touch);
    const double way = position.*_axis - _reported.*_axis;
    const double unit = toPixels(touch).a;
    // Until the pan begins, _reported stays at the first touch, so slow drift adds up. At 2 pixels
    // to a unit it takes 16 pixels along the axis or 88 in any direction; the first report then
    // has the whole way.
    if (!_isPanning && std::abs(way) < tremor * unit &&
        std::hypot(position.x - _reported.x, position.y - _reported.y) < fingerWidth * unit)
        return;
    _reported = position;
    (std::exchange(_isPanning, true) ? changed : began).dispatch(way);
}

void PanGesture::onTouchEnded() {
    // A mere tap never began a pan and so reports no end.
    if (std::exchange(_isPanning, false))
        ended.dispatch();
}

Point HoldGesture::placeOf(const Touch& touch) const {
    return node().matrixTo(node().root()).inverse() * touch.position;
}

void SwipeGesture::onTouchBegan(const Touch& touch) {
    _time = Clock::current().sinceStart();
    // Sets both points, so that a touch without a move measures zero.
    _start = _position = pixelOf(touch);
}

void SwipeGesture::onTouchMoved(const Touch& touch) {
    _position = pixelOf(touch);
}

void SwipeGesture::onTouchEnded() {
    if (Clock::current().sinceStart() - _time > longestSwipeTime)
        return;
    const double x = _position.x - _start.x;
    const double y = _position.y - _start.y;
    // A move of 60 by 20 is a swipe to the right, as 60 exceeds 2 · 20. One of 60 by 40 is too
    // slanted for either branch and reports nothing.
    if (std::abs(x) >= shortestSwipe && std::abs(x) > straightness * std::abs(y))
        swiped.dispatch(x < 0 ? Direction::left : Direction::right);
    else if (std::abs(y) >= shortestSwipe && std::abs(y) > straightness * std::abs(x))
        swiped.dispatch(y < 0 ? Direction::up : Direction::down);
}

} // namespace platform
