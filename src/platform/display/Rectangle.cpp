/*
 * Draws the box as a single quad without a texture.
 */
#include "platform/display/Rectangle.h"

#include "platform/display/Painter.h"

namespace platform {

void Rectangle::render(Painter& painter, const DrawState& state) {
    painter.addQuad(nullptr, {}, _box, _color, state);
}

} // namespace platform
