#pragma once

#include "platform/display/NativeStage.h"

namespace platform {

/// Does what a user does to the window, through the window's own events.
namespace simulated {

/// The mouse at a pixel: hovering, pressed down, moved or let go.
void mouse(TouchPhase phase, Point pixel);
/// One of several fingers that touch the screen at once.
void finger(const NativeStage& stage, int id, TouchPhase phase, Point pixel);
/// A key pressed and let go.
void key(int code);
/// The window comes to the front or leaves it.
void focus(bool hasFocus);
void resize(NativeStage& stage, int width, int height);
void closeWindow();

} // namespace simulated
} // namespace platform
