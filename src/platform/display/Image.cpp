/*
 * Draws a texture as one quad, keeping the box that the image takes up apart from the rectangle
 * its pixels fill.
 */
#include "platform/display/Image.h"

#include "platform/display/Painter.h"

namespace platform {

void Image::setTexture(std::shared_ptr<Texture> texture) {
    _texture = std::move(texture);
    _box = _pixels = _texture ? Rect{0, 0, _texture->width(), _texture->height()} : Rect{};
    if (_texture && _texture->frame()) {
        const Rect& frame = *_texture->frame();
        _box = {0, 0, frame.width, frame.height};
        // A frame of {-5, -3, 50, 40} gives a box of 50 by 40, with the pixels starting at 5, 3.
        _pixels.x = -frame.x;
        _pixels.y = -frame.y;
    }
    changed();
}

void Image::render(Painter& painter, const DrawState& state) {
    if (_texture)
        painter.addQuad(_texture->root(), _texture->part(), _pixels, _color, state);
}

} // namespace platform
