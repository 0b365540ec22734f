#pragma once

#include "platform/core/Signal.h"
#include "platform/display/TouchEvent.h"

namespace platform {

/// Recognises a movement of the finger that began on a node or below it. Distances are in pixels of the window.
class Gesture : public Described<Gesture, Object> {
public:
    explicit Gesture(std::shared_ptr<Node> node) : _node(std::move(node)) {}
    ~Gesture() override { dispose(); }

    /// Stops recognising.
    void dispose();

protected:
    void onCreated() override;

    virtual void onTouchBegan(Point position) = 0;
    virtual void onTouchMoved(Point position) = 0;
    /// The finger was lifted, or the touch interrupted.
    virtual void onTouchEnded() = 0;

private:
    void onTouch(TouchEvent& event);

    std::shared_ptr<Node> _node;
    bool _isTouched = false;
};

/// The finger drags. Each report has the way since the one before.
class PanGesture : public Described<PanGesture, Gesture> {
public:
    using Described::Described;

    Signal<Point> began;
    Signal<Point> changed;
    Signal<> ended;

    /// How far the finger has to move before it drags.
    void setSlop(double pixels) { _slop = pixels; }

private:
    void onTouchBegan(Point position) override;
    void onTouchMoved(Point position) override;
    void onTouchEnded() override;

    double _slop = 8;
    bool _isPanning = false;
    Point _reported;
};

/// The finger is lifted right after a quick, straight move.
class SwipeGesture : public Described<SwipeGesture, Gesture> {
public:
    using Described::Described;

    enum class Direction { left, right, up, down };
    Signal<Direction> swiped;

private:
    void onTouchBegan(Point position) override;
    void onTouchMoved(Point position) override { _position = position; }
    void onTouchEnded() override;

    double _time = 0;
    Point _start;
    Point _position;
};

} // namespace platform
