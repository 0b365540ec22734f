#include "platform/display/TouchInput.h"

#include "platform/runtime/Loop.h"

#include <algorithm>

namespace platform {
namespace {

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

Node* TouchInput::nodeAt(Point pixel, const std::vector<Stage*>& stages) {
    for (Stage* stage : stages)
        if (Node* node = stage->hitTest(stage->toPixels().inverse() * pixel))
            return node;
    return nullptr;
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

void TouchInput::apply(const Input& input, const std::vector<Stage*>& stages) {
    // Of the moves within a frame only the last one counts; every other step is told.
    if (_isNews && _touch->phase != input.phase)
        raise();
    if (_touch && _touch->id != input.id)
        return;
    if (input.phase == TouchPhase::began || input.phase == TouchPhase::hover) {
        _touch.reset();
        _isNews = false;
        if (Node* node = nodeAt(input.pixel, stages))
            begin(input.id, *node);
    }
    if (const auto stage = _touch ? _touch->_stage.lock() : nullptr)
        update(input.phase, stage->toPixels().inverse() * input.pixel);
    if (input.phase == TouchPhase::began)
        Loop::current().guard([&] { pressed.dispatch(_touch ? _touch->target() : nullptr); });
}

void TouchInput::begin(int id, Node& node) {
    _touch.emplace().id = id;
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
    const Object* const owner = tell(touch);
    if (owner == touch._owner || !_touch)
        return;
    // Those below the new owner have heard the event before it.
    _touch->_owner = touch._owner = owner;
    touch.phase = TouchPhase::lost;
    tell(touch);
}

const Object* TouchInput::tell(const Touch& touch) {
    const auto event = create<TouchEvent>(touch);
    if (Node* const target = touch.target())
        Loop::current().guard([&] { target->dispatchEvent(*event); });
    return event->_touch._owner;
}

} // namespace platform
