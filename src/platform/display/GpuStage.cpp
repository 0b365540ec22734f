/*
 * Maps stage units onto a pixel viewport: 400 units across 800 pixels starting at x 10 put unit
 * 100 at pixel 210.
 */
#include "platform/display/GpuStage.h"

namespace platform {

void GpuStage::setStageSize(double width, double height) {
    _width = width;
    _height = height;
    changed();
}

void GpuStage::setViewport(const Rect& pixels) {
    _viewport = pixels;
    changed();
}

Matrix GpuStage::toPixels() const {
    return {_viewport.width / _width, 0, 0, _viewport.height / _height, _viewport.x, _viewport.y};
}

} // namespace platform
