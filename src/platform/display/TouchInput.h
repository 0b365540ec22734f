#pragma once

#include "platform/core/Signal.h"
#include "platform/display/Stage.h"
#include "platform/display/TouchEvent.h"

#include <optional>
#include <vector>

namespace platform {

/// Turns what the window tells of fingers and the mouse into touch events on nodes, and settles whose a touch is. Only
/// one finger counts: while it does something, others don't. One that merely rests, as where a phone is held, gives way
/// to the next.
class TouchInput {
public:
    /// The node that a touch at a pixel of the window goes to now, or none. The first stage has its nodes on top.
    Node* nodeAt(Point pixel, const std::vector<Stage*>& stages) const;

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

    /// Something has come in front of everything. Nobody can have meant it yet, so for a moment it takes no touch.
    void cover();
    /// Something has gone. The second tap of a double tap still meant that, and not what lies there now.
    void uncover();

    /// A finger came down, on that node or beside all of them, and not too early to be meant. Comes before the node's
    /// own event.
    Signal<const Node*> pressed;

private:
    struct Input {
        int id;
        TouchPhase phase;
        Point pixel;
    };

    /// Whether the player can't have seen yet what is there now.
    bool isTooEarly(Point pixel, const Stage& window) const;
    void apply(const Input& input, const std::vector<Stage*>& stages);
    void begin(int id, Node& node);
    bool isResting() const;
    void update(TouchPhase phase, Point position);
    void raise();
    void leaveBehind();
    /// Notes what the listeners make of the touch.
    static void tell(Touch& touch);

    std::vector<Input> _inputs;
    std::optional<Touch> _touch;
    /// Whether the touch has changed since the last event.
    bool _isNews = false;
    /// Where the last finger came down, and until when nothing there, or nothing at all, can be meant by a touch.
    Point _lastPixel;
    double _uncoveredUntil = 0;
    double _coveredUntil = 0;
};

} // namespace platform
