#pragma once

#include "platform/display/TouchEvent.h"

namespace platform {

/// Does what a user does to the window, through the window's own events.
namespace simulated {

/// The mouse at a pixel: hovering, pressed down, moved or let go.
void mouse(TouchPhase phase, Point pixel);
/// A key pressed and let go.
void key(int code);
/// The window comes to the front or leaves it.
void focus(bool hasFocus);
void closeWindow();

} // namespace simulated
} // namespace platform
