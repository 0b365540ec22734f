#pragma once

#include "platform/core/Signal.h"
#include "platform/display/TouchEvent.h"

namespace platform {

/// Recognises a movement of the finger that began on a node or below it, unless somebody else takes the touch.
class Gesture : public Described<Gesture, Object> {
public:
    explicit Gesture(std::shared_ptr<Node> node) : _node(std::move(node)) {}
    ~Gesture() override { dispose(); }

    /// Stops recognising.
    void dispose();

protected:
    void onCreated() override;

    const Node& node() const { return *_node; }

    virtual void onTouchBegan(const Touch& touch) = 0;
    virtual void onTouchMoved(const Touch& touch) = 0;
    virtual void onTouchEnded() = 0;
    virtual void onTouchLost() = 0;
    /// Whether the movement has become one that nobody else may answer. Then the gesture takes the touch.
    virtual bool isExclusive() const { return false; }

private:
    void onTouch(TouchEvent& event);

    std::shared_ptr<Node> _node;
    bool _isTouched = false;
};

/// The finger drags a list along its axis, &Point::x or &Point::y. Each report has the way since the one before, in
/// pixels of the window. Whoever slips across the list by less than a finger's width still taps.
class PanGesture : public Described<PanGesture, Gesture> {
public:
    PanGesture(std::shared_ptr<Node> node, double Point::* axis) : Described(std::move(node)), _axis(axis) {}

    Signal<double> began;
    Signal<double> changed;
    Signal<> ended;

private:
    void onTouchBegan(const Touch& touch) override;
    void onTouchMoved(const Touch& touch) override;
    void onTouchEnded() override;
    void onTouchLost() override { onTouchEnded(); }
    /// Whoever drags doesn't want what the finger happens to lie on.
    bool isExclusive() const override { return _isPanning; }

    double Point::* _axis;
    bool _isPanning = false;
    Point _reported;
};

/// The finger holds the node from the first touch on, wherever it goes. Each report has the place in the node's space.
class HoldGesture : public Described<HoldGesture, Gesture> {
public:
    using Described::Described;

    Signal<Point> began;
    Signal<Point> moved;
    Signal<> ended;

private:
    void onTouchBegan(const Touch& touch) override { began.dispatch(placeOf(touch)); }
    void onTouchMoved(const Touch& touch) override { moved.dispatch(placeOf(touch)); }
    void onTouchEnded() override { ended.dispatch(); }
    void onTouchLost() override { ended.dispatch(); }
    bool isExclusive() const override { return true; }
    Point placeOf(const Touch& touch) const;
};

/// The finger is lifted right after a quick, straight move.
class SwipeGesture : public Described<SwipeGesture, Gesture> {
public:
    using Described::Described;

    enum class Direction { left, right, up, down };
    Signal<Direction> swiped;

private:
    void onTouchBegan(const Touch& touch) override;
    void onTouchMoved(const Touch& touch) override;
    void onTouchEnded() override;
    void onTouchLost() override {}

    double _time = 0;
    Point _start;
    Point _position;
};

} // namespace platform
