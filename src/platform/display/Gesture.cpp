#include "platform/display/Gesture.h"

#include "platform/display/Stage.h"
#include "platform/runtime/Clock.h"

namespace platform {
namespace {

constexpr double shortestSwipe = 50;
constexpr double longestSwipeTime = 500;
/// How much farther a swipe goes one way than the other.
constexpr double straightness = 2;

} // namespace

void Gesture::onCreated() {
    _node->addEventListener(TouchEvent::touch, bound<&Gesture::onTouch>(this));
}

void Gesture::dispose() {
    if (const auto node = std::exchange(_node, nullptr))
        node->removeEventListener(TouchEvent::touch, bound<&Gesture::onTouch>(this));
}

void Gesture::onTouch(TouchEvent& event) {
    const Touch* touch = event.touchOn(*_node);
    if (!touch)
        return;
    const bool isOver = touch->phase == TouchPhase::ended || touch->isInterrupted();
    const Point position = touch->target()->stage()->toPixels() * touch->position;
    if (touch->phase == TouchPhase::began) {
        _isTouched = true;
        onTouchBegan(position);
    } else if (_isTouched && isOver) {
        _isTouched = false;
        onTouchEnded();
    } else if (_isTouched && touch->phase == TouchPhase::moved) {
        onTouchMoved(position);
    }
}

void PanGesture::onTouchBegan(Point position) {
    _isPanning = false;
    _reported = position;
}

void PanGesture::onTouchMoved(Point position) {
    const Point way{position.x - _reported.x, position.y - _reported.y};
    if (!_isPanning && std::hypot(way.x, way.y) < _slop)
        return;
    _reported = position;
    (std::exchange(_isPanning, true) ? changed : began).dispatch(way);
}

void PanGesture::onTouchEnded() {
    if (std::exchange(_isPanning, false))
        ended.dispatch();
}

void SwipeGesture::onTouchBegan(Point position) {
    _time = Clock::current().sinceStart();
    _start = _position = position;
}

void SwipeGesture::onTouchEnded() {
    if (Clock::current().sinceStart() - _time > longestSwipeTime)
        return;
    const double x = _position.x - _start.x;
    const double y = _position.y - _start.y;
    if (std::abs(x) >= shortestSwipe && std::abs(x) > straightness * std::abs(y))
        swiped.dispatch(x < 0 ? Direction::left : Direction::right);
    else if (std::abs(y) >= shortestSwipe && std::abs(y) > straightness * std::abs(x))
        swiped.dispatch(y < 0 ? Direction::up : Direction::down);
}

} // namespace platform
