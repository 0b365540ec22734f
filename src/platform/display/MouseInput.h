#pragma once

#include "platform/display/Stage.h"
#include "platform/display/TouchEvent.h"

#include <vector>

namespace platform {

/// What the mouse did to a node of the window's own stage. A finger counts as a mouse whose button is down.
class MouseEvent : public Described<MouseEvent, Event> {
public:
    static constexpr const char* mouseDown = "mouseDown";
    static constexpr const char* mouseUp = "mouseUp";
    /// The button went down and up on the node.
    static constexpr const char* click = "click";
    static constexpr const char* mouseMove = "mouseMove";
    static constexpr const char* mouseWheel = "mouseWheel";
    /// These bubble, and so tell a container of each step from child to child...
    static constexpr const char* mouseOver = "mouseOver";
    static constexpr const char* mouseOut = "mouseOut";
    /// ...while these tell it only of the way into it and out of it.
    static constexpr const char* rollOver = "rollOver";
    static constexpr const char* rollOut = "rollOut";

    struct Mouse {
        /// On the stage.
        Point position;
        bool isButtonDown = false;
        /// The notches that the wheel was turned by, away from the player.
        int wheel = 0;
    };

    MouseEvent(EventType type, const Mouse& mouse, bool bubbles = true) : Described(type, bubbles), _mouse(mouse) {}

    const Mouse& mouse() const { return _mouse; }
    std::shared_ptr<Event> clone() const override { return create<MouseEvent>(type(), _mouse, bubbles()); }

private:
    Mouse _mouse;
};

/// Raises the mouse events of a stage. What lies beside all of its nodes counts as the stage itself.
class MouseInput {
public:
    explicit MouseInput(Stage& stage) : _stage(stage) {}

    /// The mouse hovered, went down, moved with its button down, or was let go.
    void add(TouchPhase phase, Point position);
    void turnWheel(int notches);

private:
    /// A node and its ancestors, up to the stage.
    using Path = std::vector<std::weak_ptr<Node>>;

    void goTo(Point position);
    Path pathTo(Point position) const;
    void release();
    void raise(const std::weak_ptr<Node>& target, EventType type, bool bubbles = true) const;

    Stage& _stage;
    MouseEvent::Mouse _mouse;
    Path _under;
    Path _pressed;
};

} // namespace platform
