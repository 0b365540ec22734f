#pragma once

#include "platform/display/Stage.h"

namespace platform {

/// Raised on each stage once a frame, with the seconds since the last one.
class FrameEvent : public Described<FrameEvent, Event> {
public:
    static constexpr const char* enterFrame = "enterFrame";

    explicit FrameEvent(double seconds) : Described(enterFrame), _seconds(seconds) {}

    double passedTime() const { return _seconds; }
    std::shared_ptr<Event> clone() const override { return create<FrameEvent>(_seconds); }

private:
    double _seconds;
};

/// The stage of the display list. Its size in units is spread over a viewport, whatever that has in pixels.
class GpuStage : public Described<GpuStage, Stage> {
public:
    /// At first a unit is a pixel.
    explicit GpuStage(const Rect& viewport) : _width(viewport.width), _height(viewport.height), _viewport(viewport) {}

    double stageWidth() const override { return _width; }
    double stageHeight() const override { return _height; }
    void setStageSize(double width, double height) {
        set(_width, width);
        set(_height, height);
    }

    const Rect& viewport() const { return _viewport; }
    void setViewport(const Rect& pixels) { set(_viewport, pixels); }
    Matrix toPixels() const override {
        return {_viewport.width / _width, 0, 0, _viewport.height / _height, _viewport.x, _viewport.y};
    }

private:
    double _width;
    double _height;
    Rect _viewport;
};

} // namespace platform
