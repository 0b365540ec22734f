#include "platform/display/Texture.h"

namespace platform {

TextureRoot::TextureRoot(std::shared_ptr<const Bitmap> bitmap)
    : _width(bitmap->width()), _height(bitmap->height()), _bitmap(std::move(bitmap)) {}

void TextureRoot::dispose() {
    _bitmap.reset();
}

Texture::Texture(const std::shared_ptr<const Bitmap>& bitmap, double scale)
    : _root(create<TextureRoot>(bitmap)), _isWhole(true), _scale(scale), _width(_root->width() / scale),
      _height(_root->height() / scale), _part{0, 0, 1, 1} {}

Texture::Texture(const std::shared_ptr<Texture>& whole, std::optional<Rect> region, std::optional<Rect> frame)
    : _root(whole->_root), _isWhole(false), _scale(whole->_scale), _width(region ? region->width : whole->_width),
      _height(region ? region->height : whole->_height), _part(whole->_part), _frame(frame) {
    if (!region)
        return;
    const double across = _scale / _root->width();
    const double down = _scale / _root->height();
    _part = {_part.x + region->x * across, _part.y + region->y * down, region->width * across, region->height * down};
}

void Texture::dispose() {
    if (_isWhole)
        _root->dispose();
}

} // namespace platform
