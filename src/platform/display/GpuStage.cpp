#include "platform/display/GpuStage.h"

namespace platform {

void GpuStage::setStageSize(double width, double height) {
    _width = width;
    _height = height;
    changed();
}

} // namespace platform
