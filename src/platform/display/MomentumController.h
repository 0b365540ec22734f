#pragma once

#include "platform/display/Gesture.h"

namespace platform {

/// Turns the movements of a finger into the scrolling of a list: it follows the finger softly, and glides on when that
/// is lifted. Call update() with every frame, and move the list by what it answers.
class MomentumController : public Described<MomentumController, Object> {
public:
    void follow(PanGesture& gesture);

    /// The way that the list goes in a frame of so many milliseconds, in the unit of the gesture.
    double update(double frameTime);
    /// Stops at once.
    void reset();

private:
    void onTouchDown(double way);
    void onTouchUpdate(double way);
    void onTouchUp();
    double glide(double frames);

    bool _isTouched = false;
    bool _isGliding = false;
    /// How far the finger has gone, and how far the list has followed.
    double _touchPosition = 0;
    double _position = 0;
    double _momentum = 0;
    double _startMomentum = 0;
    double _offset = 0;
};

} // namespace platform
