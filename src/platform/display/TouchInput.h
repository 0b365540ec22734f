#pragma once

#include "platform/core/Signal.h"
#include "platform/display/Stage.h"
#include "platform/display/TouchEvent.h"

#include <optional>
#include <vector>

namespace platform {

/// Turns what the window tells of fingers and the mouse into touch events on nodes, and settles whose a touch is. Only
/// one finger counts: while it is down, others do nothing.
class TouchInput {
public:
    /// The node that a touch at a pixel of the window goes to, or none. The first stage has its nodes on top.
    static Node* nodeAt(Point pixel, const std::vector<Stage*>& stages);

    /// Notes what a finger did, at a pixel of the window.
    void add(int id, TouchPhase phase, Point pixel) { _inputs.push_back({id, phase, pixel}); }
    /// Raises the events for what was noted since the last time.
    void deliver(const std::vector<Stage*>& stages);
    /// Whoever follows a touch loses it.
    void interrupt();
    /// Only if it is on that stage.
    void interrupt(const Stage& stage);
    /// Only if it is on something behind that node, which covers it from now on.
    void interruptBehind(const Node& cover);

    /// A finger came down, on that node or beside all of them. Comes before the node's own event.
    Signal<const Node*> pressed;

private:
    struct Input {
        int id;
        TouchPhase phase;
        Point pixel;
    };

    void apply(const Input& input, const std::vector<Stage*>& stages);
    void begin(int id, Node& node);
    void update(TouchPhase phase, Point position);
    void raise();
    void leaveBehind();
    /// Answers whose the touch is afterwards.
    static const Object* tell(const Touch& touch);

    std::vector<Input> _inputs;
    std::optional<Touch> _touch;
    /// Whether the touch has changed since the last event.
    bool _isNews = false;
};

} // namespace platform
