#pragma once

#include "platform/display/Stage.h"
#include "platform/display/TouchEvent.h"

#include <vector>

namespace platform {

/// Turns what the window tells of fingers and the mouse into touch events on nodes.
class TouchInput {
public:
    /// Whether more than one finger counts.
    bool isMultiTouch = false;

    /// The node that a touch at a pixel of the window goes to, or none. The first stage has its nodes on top.
    static Node* nodeAt(Point pixel, const std::vector<Stage*>& stages);

    /// Notes what a finger did, at a pixel of the window.
    void add(int id, TouchPhase phase, Point pixel) { _inputs.push_back({id, phase, pixel}); }
    /// Raises the events for what was noted since the last time.
    void deliver(const std::vector<Stage*>& stages);
    /// Ends the touches on a stage far outside of it, so that nothing is clicked.
    void interrupt(const Stage& stage);

private:
    struct Input {
        int id;
        TouchPhase phase;
        Point pixel;
    };

    struct Active {
        Touch touch;
        Stage* stage = nullptr;
        /// Whether it has changed since the last event.
        bool isNews = false;
    };

    void apply(const Input& input, const std::vector<Stage*>& stages);
    std::vector<Active>::iterator find(int id);
    static void aim(Active& active, Node* node);
    static void update(Active& active, TouchPhase phase, Point position);
    void raise();

    std::vector<Input> _inputs;
    std::vector<Active> _active;
};

} // namespace platform
