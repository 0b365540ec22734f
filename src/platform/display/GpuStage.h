#pragma once

#include "platform/display/Container.h"

namespace platform {

/// Raised on the stage once a frame, with the seconds since the last one.
class FrameEvent : public Described<FrameEvent, Event> {
public:
    static constexpr const char* enterFrame = "enterFrame";

    explicit FrameEvent(double seconds) : Described(enterFrame), _seconds(seconds) {}

    double passedTime() const { return _seconds; }
    std::shared_ptr<Event> clone() const override { return create<FrameEvent>(_seconds); }

private:
    double _seconds;
};

/// The top of the display list. Its size in units is spread over the display list's viewport, whatever that has in
/// pixels.
class GpuStage : public Described<GpuStage, Container> {
public:
    /// Raised when the window's size has changed.
    static constexpr const char* resize = "resize";

    GpuStage(double width, double height) : _width(width), _height(height) {}

    double stageWidth() const { return _width; }
    double stageHeight() const { return _height; }
    void setStageSize(double width, double height);

private:
    double _width;
    double _height;
};

} // namespace platform
