#include "platform/display/TouchInput.h"

#include "platform/runtime/Clock.h"
#include "platform/runtime/Loop.h"

#include <algorithm>

namespace platform {
namespace {

/// A finger that comes down within this time, in milliseconds, was on its way before the player saw what has changed.
constexpr double reactionMs = 250;

/// Whether a finger that taps twice would hit both.
bool areNear(Point a, Point b, const Stage& window) {
    constexpr double fingersInHeight = 8;
    return std::hypot(a.x - b.x, a.y - b.y) < window.stageHeight() / fingersInHeight;
}

/// Whether touches still get as far as that.
bool isWithinReach(const Node& node, const Stage* stage) {
    const Node* ancestor = &node;
    while (ancestor->parent() && ancestor->isVisible() && ancestor->isTouchable() &&
           ancestor->parent()->hasMouseChildren())
        ancestor = ancestor->parent();
    return ancestor == stage;
}

/// Whether a node is drawn before another one, and neither lies in the other.
bool isBehind(const Node& node, const Node& other) {
    for (const Node* back = &node; back->parent(); back = back->parent())
        for (const Node* front = &other; front->parent(); front = front->parent())
            if (back->parent() == front->parent())
                return back->parent()->childIndex(*back) < front->parent()->childIndex(*front);
    return false;
}

} // namespace

Node* TouchInput::nodeAt(Point pixel, const std::vector<Stage*>& stages) const {
    if (stages.empty() || isTooEarly(pixel, *stages.front()))
        return nullptr;
    for (Stage* stage : stages)
        if (Node* node = stage->hitTest(stage->toPixels().inverse() * pixel))
            return node;
    return nullptr;
}

bool TouchInput::isTooEarly(Point pixel, const Stage& window) const {
    const double now = Clock::current().sinceStart();
    return now < _coveredUntil || (now < _uncoveredUntil && areNear(pixel, _lastPixel, window));
}

void TouchInput::deliver(const std::vector<Stage*>& stages) {
    for (const Input& input : std::exchange(_inputs, {}))
        apply(input, stages);
    raise();
    leaveBehind();
}

void TouchInput::interrupt(const Stage& stage) {
    if (_touch && _touch->_stage.lock().get() == &stage)
        interrupt();
}

void TouchInput::interruptBehind(const Node& cover) {
    if (_touch && isBehind(*_touch->target(), cover))
        interrupt();
}

void TouchInput::interrupt() {
    if (!_touch)
        return;
    _touch->_owner = nullptr;
    update(TouchPhase::lost, _touch->position);
    raise();
}

void TouchInput::cover() {
    interrupt();
    _coveredUntil = Clock::current().sinceStart() + reactionMs;
}

void TouchInput::uncover() {
    _coveredUntil = 0;
    _uncoveredUntil = Clock::current().sinceStart() + reactionMs;
}

void TouchInput::apply(const Input& input, const std::vector<Stage*>& stages) {
    // Of the moves within a frame only the last one counts; every other step is told.
    if (_isNews && (_touch->phase != input.phase || input.phase == TouchPhase::began))
        raise();
    if (_touch && _touch->id != input.id) {
        if (input.phase != TouchPhase::began || !isResting())
            return;
        interrupt();
    }
    if (input.phase == TouchPhase::began || input.phase == TouchPhase::hover) {
        _touch.reset();
        _isNews = false;
        if (Node* node = nodeAt(input.pixel, stages))
            begin(input.id, *node);
    }
    const bool isPress =
        input.phase == TouchPhase::began && !stages.empty() && !isTooEarly(input.pixel, *stages.front());
    if (input.phase == TouchPhase::began)
        _lastPixel = input.pixel;
    if (const auto stage = _touch ? _touch->_stage.lock() : nullptr)
        update(input.phase, stage->toPixels().inverse() * input.pixel);
    if (isPress)
        Loop::current().guard([&] { pressed.dispatch(_touch ? _touch->target() : nullptr); });
}

/// Nobody means anything by a press that is longer than any button asks for.
bool TouchInput::isResting() const {
    constexpr double longestPressMs = 2000;
    const bool isLong = Clock::current().sinceStart() > _touch->_startMs + longestPressMs;
    return !_touch->_owner && (isLong || !_touch->_isPress);
}

void TouchInput::begin(int id, Node& node) {
    _touch.emplace().id = id;
    _touch->_startMs = Clock::current().sinceStart();
    _touch->_stage = sharedFrom(node.stage());
    for (Node* ancestor = &node; ancestor != node.stage(); ancestor = ancestor->parent())
        _touch->_path.push_back(sharedFrom(ancestor));
}

void TouchInput::update(TouchPhase phase, Point position) {
    _touch->phase = phase;
    _touch->position = position;
    _isNews = true;
}

/// What can't be touched any more has lost the touch, which goes on with the ancestors.
void TouchInput::leaveBehind() {
    if (!_touch)
        return;
    const std::shared_ptr<Stage> stage = _touch->_stage.lock();
    auto& path = _touch->_path;
    const auto lost =
        std::ranges::stable_partition(path, [&](const auto& node) { return isWithinReach(*node, stage.get()); });
    const std::vector nodes(lost.begin(), lost.end());
    path.erase(lost.begin(), lost.end());
    for (const std::shared_ptr<Node>& node : nodes) {
        Touch touch;
        touch.phase = TouchPhase::lost;
        touch._path = {node};
        Loop::current().guard([&] { node->dispatchEvent(*create<TouchEvent>(touch, false)); });
    }
}

void TouchInput::raise() {
    if (!std::exchange(_isNews, false))
        return;
    leaveBehind();
    if (!_touch)
        return;
    Touch touch = *_touch;
    // Before the event, during which anything may happen.
    if (touch.phase != TouchPhase::began && touch.phase != TouchPhase::moved)
        _touch.reset();
    const Object* const owner = touch._owner;
    tell(touch);
    if (!_touch)
        return;
    _touch->_isPress = touch._isPress;
    if (touch._owner == owner)
        return;
    // Those below the new owner have heard the event before it.
    _touch->_owner = touch._owner;
    touch.phase = TouchPhase::lost;
    tell(touch);
}

void TouchInput::tell(Touch& touch) {
    const auto event = create<TouchEvent>(touch);
    if (Node* const target = touch.target())
        Loop::current().guard([&] { target->dispatchEvent(*event); });
    touch._owner = event->_touch._owner;
    touch._isPress = event->_touch._isPress;
}

} // namespace platform
