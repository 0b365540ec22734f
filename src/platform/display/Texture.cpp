#include "platform/display/Texture.h"

#include "platform/display/Painter.h"
#include "platform/display/Renderer.h"
#include "platform/runtime/Error.h"

#include <SDL_render.h>

namespace platform {

TextureRoot::TextureRoot(const std::shared_ptr<const Bitmap>& bitmap)
    : _width(bitmap->width()), _height(bitmap->height()), _isDrawnTo(false) {
    setBitmap(bitmap);
}

TextureRoot::~TextureRoot() {
    release();
}

void TextureRoot::setBitmap(std::shared_ptr<const Bitmap> bitmap) {
    if (bitmap->width() != _width || bitmap->height() != _height)
        throw Error("The pixels of a texture keep their size", 0, "ArgumentError");
    release();
    _source = _bitmap = std::move(bitmap);
    // At once, so that the first frame that shows the texture does not have to wait for it.
    if (const Renderer* renderer = Renderer::current())
        upload(*renderer);
    Painter::drawAnewNextTime();
}

void TextureRoot::dispose() {
    _isDisposed = true;
    _bitmap.reset();
    release();
    Painter::drawAnewNextTime();
}

SDL_Texture* TextureRoot::handle(const Renderer& renderer) {
    if (!_isDisposed && _generation != renderer.generation())
        upload(renderer);
    return _handle;
}

void TextureRoot::upload(const Renderer& renderer) {
    _handle = nullptr;
    _generation = renderer.generation();
    const auto bitmap = _source.lock();
    if (!bitmap && !_isDrawnTo)
        return;
    const auto access = _isDrawnTo ? SDL_TEXTUREACCESS_TARGET : SDL_TEXTUREACCESS_STATIC;
    _handle = SDL_CreateTexture(renderer.handle(), SDL_PIXELFORMAT_RGBA32, access, _width, _height);
    if (!_handle)
        throw Error(std::string("The GPU has no room for a texture: ") + SDL_GetError(), 3691, "ResourceError");
    if (!bitmap)
        return;
    SDL_UpdateTexture(_handle, nullptr, bitmap->pixel(0, 0), 4 * _width);
    if (!Renderer::isLossExpected)
        _bitmap.reset();
}

void TextureRoot::release() {
    // A context takes its textures with it.
    if (_handle && Renderer::current() && Renderer::current()->generation() == _generation)
        SDL_DestroyTexture(_handle);
    _handle = nullptr;
    _generation = 0;
}

Texture::Texture(const std::shared_ptr<const Bitmap>& bitmap, double scale)
    : Texture(create<TextureRoot>(bitmap), scale) {}

Texture::Texture(std::shared_ptr<TextureRoot> root, double scale)
    : _root(std::move(root)), _isWhole(true), _scale(scale), _width(_root->width() / scale),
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
