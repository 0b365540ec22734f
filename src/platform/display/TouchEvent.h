#pragma once

#include "platform/display/Node.h"

#include <vector>

namespace platform {

enum class TouchPhase { hover, began, moved, ended };

/// A finger on the screen, or the mouse, which also hovers.
class Touch {
public:
    /// Where a touch is taken before it ends because the game was interrupted: farther out than anything that is drawn.
    static constexpr Point outside{-1e6, -1e6};

    int id = 0;
    TouchPhase phase = TouchPhase::hover;
    /// In units of the stage.
    Point position;

    /// The node that the touch is on. It stays the same until the touch ends. When that node leaves the stage
    /// meanwhile, its nearest former ancestor that is still there takes its place.
    Node* target() const;
    bool isOn(const Node& node) const;
    bool isInterrupted() const { return position == outside; }

private:
    friend class TouchInput;

    /// The node that was touched and its ancestors, the stage being the last.
    std::vector<std::shared_ptr<Node>> _path;
};

/// Raised on the node that is touched, and on its ancestors, at most once a frame.
class TouchEvent : public Described<TouchEvent, Event> {
public:
    static constexpr const char* touch = "touch";

    explicit TouchEvent(Touch touch) : Described(TouchEvent::touch, true), _touch(std::move(touch)) {}

    /// The touch, if it is on the node or below it; none otherwise.
    const Touch* touchOn(const Node& node) const { return _touch.isOn(node) ? &_touch : nullptr; }

    std::shared_ptr<Event> clone() const override { return create<TouchEvent>(_touch); }

private:
    Touch _touch;
};

} // namespace platform
