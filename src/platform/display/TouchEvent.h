#pragma once

#include "platform/display/Node.h"

#include <vector>

namespace platform {

class Stage;

/// A touch is lost when somebody else has taken it, when what it is on is taken away or hidden, or when something comes
/// in front.
enum class TouchPhase { hover, began, moved, ended, lost };

/// A finger on the screen, or the mouse, which also hovers.
class Touch {
public:
    int id = 0;
    TouchPhase phase = TouchPhase::hover;
    /// In units of the stage.
    Point position;

    /// The node that the touch is on. It stays the same until the touch ends. When that node is taken away or hidden
    /// meanwhile, its nearest former ancestor that is still there takes its place.
    Node* target() const;
    bool isOn(const Node& node) const;
    /// Whether it is over for somebody who has followed it until now, though the finger may still be there.
    bool isLostTo(const Object& follower) const { return _owner ? _owner != &follower : phase == TouchPhase::lost; }

private:
    friend class TouchEvent;
    friend class TouchInput;

    /// The node that was touched and its ancestors below the stage, which holds the touch and so isn't held by it.
    std::vector<std::shared_ptr<Node>> _path;
    /// None for a node that has lost the touch by itself.
    std::weak_ptr<Stage> _stage;
    /// Who has taken the touch; none while anybody may follow it.
    const Object* _owner = nullptr;
    bool _isPress = false;
    double _startMs = 0;
};

/// Raised on the node that is touched, and on its ancestors, at most once a frame.
class TouchEvent : public Described<TouchEvent, Event> {
public:
    static constexpr const char* touch = "touch";

    explicit TouchEvent(Touch touch, bool bubbles = true)
        : Described(TouchEvent::touch, bubbles), _touch(std::move(touch)) {}

    /// The touch, if it is on the node or below it; none otherwise.
    const Touch* touchOn(const Node& node) const { return _touch.isOn(node) ? &_touch : nullptr; }
    /// From now on the touch is that follower's alone: all others lose it at once.
    void giveTo(const Object& follower) { _touch._owner = &follower; }
    /// The finger presses something here, and doesn't merely rest.
    void markAsPress() { _touch._isPress = true; }

    std::shared_ptr<Event> clone() const override { return create<TouchEvent>(_touch); }

private:
    friend class TouchInput;

    Touch _touch;
};

} // namespace platform
