#include "platform/display/Rectangle.h"

#include "platform/display/Painter.h"

namespace platform {

void Rectangle::setColor(std::uint32_t color) {
    _color = color;
    changed();
}

void Rectangle::resize(double width, double height) {
    _box = {0, 0, width, height};
    changed();
}

void Rectangle::render(Painter& painter, const DrawState& state) {
    painter.addQuad(nullptr, {}, _box, _color, state);
}

} // namespace platform
