#include "platform/display/TouchInput.h"

#include "platform/runtime/Loop.h"

namespace platform {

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
}

void TouchInput::interrupt(const Stage& stage) {
    for (const TouchPhase phase : {TouchPhase::moved, TouchPhase::ended}) {
        for (Active& active : _active)
            if (active.stage == &stage)
                update(active, phase, Touch::outside);
        raise();
    }
}

void TouchInput::apply(const Input& input, const std::vector<Stage*>& stages) {
    // Of a finger's moves within a frame only the last one counts; every other step is told.
    if (const auto active = find(input.id);
        active != _active.end() && active->isNews && active->touch.phase != input.phase)
        raise();

    auto active = find(input.id);
    if (input.phase == TouchPhase::began || input.phase == TouchPhase::hover) {
        if (active == _active.end()) {
            if (!isMultiTouch && !_active.empty())
                return;
            active = _active.insert(active, Active{});
            active->touch.id = input.id;
        }
        aim(*active, nodeAt(input.pixel, stages));
        if (!active->stage)
            _active.erase(active);
    }
    if (active = find(input.id); active != _active.end())
        update(*active, input.phase, active->stage->toPixels().inverse() * input.pixel);
}

std::vector<TouchInput::Active>::iterator TouchInput::find(int id) {
    return std::find_if(_active.begin(), _active.end(), [&](const Active& active) { return active.touch.id == id; });
}

void TouchInput::aim(Active& active, Node* node) {
    active.touch._path.clear();
    active.stage = node ? node->stage() : nullptr;
    for (; node; node = node->parent())
        active.touch._path.push_back(std::static_pointer_cast<Node>(node->shared_from_this()));
}

void TouchInput::update(Active& active, TouchPhase phase, Point position) {
    active.touch.phase = phase;
    active.touch.former = std::exchange(active.touch.position, position);
    active.isNews = true;
}

void TouchInput::raise() {
    std::vector<Touch> touches;
    std::vector<Node*> targets;
    for (const Active& active : _active) {
        touches.push_back(active.touch);
        Node* target = active.touch.target();
        if (active.isNews && std::find(targets.begin(), targets.end(), target) == targets.end())
            targets.push_back(target);
    }
    // Before the events, during which anything may happen.
    std::erase_if(_active, [](const Active& active) {
        return active.touch.phase == TouchPhase::ended || active.touch.phase == TouchPhase::hover;
    });
    for (Active& active : _active) {
        active.touch.phase = TouchPhase::stationary;
        active.isNews = false;
    }
    for (Node* target : targets)
        Loop::current().guard([&] { target->dispatchEvent(*create<TouchEvent>(touches)); });
}

} // namespace platform
