/*
 * Carries pixels from a bitmap to an SDL texture, row by row, and brings them back after the
 * context is lost. The generation stored with a handle tells whether it belongs to the present
 * context; together with the count of sent rows it decides whether the texture can be drawn.
 * Drawing asks for the handle, which sends what is missing, while TextureTransfer sends in
 * portions beforehand. Textures with a source drop their bitmap once sent and read it again after
 * a loss; the others send it from memory.
 */
#include "platform/display/Texture.h"

#include "platform/core/Log.h"
#include "platform/display/Painter.h"
#include "platform/display/Renderer.h"
#include "platform/files/Files.h"
#include "platform/runtime/Loop.h"
#include "platform/runtime/Timer.h"

#include <SDL_render.h>

#include <algorithm>
#include <cmath>
#include <set>

namespace platform {
namespace {

/// All that have a source. Never destroyed, since fonts keep theirs until the very end of the program.
std::set<TextureRoot*>& restorable() {
    static auto& textures = *new std::set<TextureRoot*>;
    return textures;
}

} // namespace

TextureRoot::TextureRoot(std::shared_ptr<const Bitmap> bitmap)
    : _width(bitmap->width()), _height(bitmap->height()), _bitmap(std::move(bitmap)) {
    // At once, so that the first frame that shows the texture does not have to wait for it.
    if (const Renderer* renderer = Renderer::current())
        send(*renderer, all);
}

TextureRoot::TextureRoot(std::shared_ptr<const Bitmap> bitmap, Source source)
    : _width(bitmap->width()), _height(bitmap->height()), _bitmap(std::move(bitmap)), _source(std::move(source)) {
    // The set holds bare pointers, so that it keeps no texture alive; the destructor takes them
    // out again.
    restorable().insert(this);
}

TextureRoot::~TextureRoot() {
    restorable().erase(this);
    release();
}

void TextureRoot::dispose() {
    _isDisposed = true;
    _bitmap.reset();
    release();
    Painter::drawAnewNextTime();
}

SDL_Texture* TextureRoot::handle(const Renderer& renderer) {
    // Sends all remaining rows at once, even if TextureTransfer was only partly through.
    if (!isSent(renderer))
        send(renderer, all);
    if (isSent(renderer))
        return _handle;
    if (isLost(renderer))
        TextureTransfer::current()->await(*this);
    return nullptr;
}

bool TextureRoot::isSent(const Renderer& renderer) const {
    return _generation == renderer.generation() && _sentRows == _height;
}

std::size_t TextureRoot::send(const Renderer& renderer, std::size_t mostBytes) {
    if (_isDisposed || (!_bitmap && !_isDrawnTo) || !renderer.isOpen())
        return 0;
    // A handle of another generation went with its context, so a new texture is opened and its
    // rows start from 0.
    if (_generation != renderer.generation() && !open(renderer))
        return 0;
    const std::size_t row = std::size_t{4} * _width;
    // Whole rows only: at 2048 pixels wide a row takes 8192 bytes, so 4,000,000 bytes carry 488
    // rows. The minimum is taken before the cast, since the limit may be the largest size_t.
    const int rows = static_cast<int>(std::min<std::size_t>(_height - _sentRows, mostBytes / row));
    if (rows == 0)
        return 0;
    const SDL_Rect strip{0, _sentRows, _width, rows};
    SDL_UpdateTexture(_handle, &strip, _bitmap->pixel(0, _sentRows), 4 * _width);
    _sentRows += rows;
    // Only a source can bring the pixels again, so without one the bitmap has to stay.
    if (_source && _sentRows == _height)
        _bitmap.reset();
    return rows * row;
}

bool TextureRoot::open(const Renderer& renderer) {
    // After a refusal, the GPU isn't asked again until the pause is over, however often the
    // texture is drawn.
    if (Clock::current().sinceStart() < _nextAttempt)
        return false;
    const auto access = _isDrawnTo ? SDL_TEXTUREACCESS_TARGET : SDL_TEXTUREACCESS_STATIC;
    _handle = SDL_CreateTexture(renderer.handle(), SDL_PIXELFORMAT_RGBA32, access, _width, _height);
    if (!_handle) {
        onRefused();
        return false;
    }
    _refusals = 0;
    _generation = renderer.generation();
    // A texture that the GPU draws itself has no rows to send, so it counts as sent at once.
    _sentRows = _isDrawnTo ? _height : 0;
    return true;
}

void TextureRoot::onRefused() {
    constexpr double firstPauseMs = 50, longestPauseMs = 10'000;
    if (_refusals == 0)
        logWarn("The GPU has no room for a picture of {} by {}: {}", _width, _height, SDL_GetError());
    // The pause doubles with each refusal in a row: 50, 100, 200 ms and so on, up to 6400, then
    // 10,000 from the ninth on.
    const double pauseMs = std::min(std::ldexp(firstPauseMs, _refusals++), longestPauseMs);
    _nextAttempt = Clock::current().sinceStart() + pauseMs;
    // Without a new drawing, a still screen might not ask for the texture again.
    after(pauseMs, &Painter::drawAnewNextTime);
}

bool TextureRoot::isRefused() const {
    // From here on TextureTransfer stops waiting for this texture, so that it doesn't hold up
    // those queued behind it.
    constexpr int several = 4;
    return _refusals >= several;
}

void TextureRoot::release() {
    // A context takes its textures with it.
    if (_handle && Renderer::current() && Renderer::current()->generation() == _generation)
        SDL_DestroyTexture(_handle);
    _handle = nullptr;
    _generation = 0;
}

bool TextureRoot::isLost(const Renderer& renderer) const {
    // While the bitmap is still in memory it can simply be sent again, so nothing is lost.
    return _source && !_isDisposed && !_bitmap && !isSent(renderer);
}

std::vector<std::shared_ptr<TextureRoot>> TextureRoot::lost(const Renderer& renderer) {
    std::vector<std::shared_ptr<TextureRoot>> textures;
    for (TextureRoot* texture : restorable())
        if (texture->isLost(renderer))
            textures.push_back(sharedFrom(texture));
    return textures;
}

void TextureRoot::readAgain(const std::function<void()>& onRead) {
    // The source runs in the background and only the function returned changes the texture.
    // Holding self keeps the texture alive until then.
    Loop::current().background([self = sharedFrom(this), onRead]() -> std::function<void()> {
        try {
            return [self, onRead, bitmap = self->_source()] {
                // Disposed of meanwhile, it stays empty, but onRead is still called so that nobody
                // goes on waiting for it.
                if (!self->_isDisposed)
                    self->_bitmap = bitmap;
                onRead();
            };
        } catch (const files::Unreadable&) {
            constexpr double pauseMs = 500;
            // A file that is unreadable for now is tried again after the pause, without calling
            // onRead yet.
            return [self, onRead] { after(pauseMs, [self, onRead] { self->readAgain(onRead); }); };
        } catch (const std::exception& error) {
            return [self, onRead, message = std::string(error.what())] {
                logError("A picture that the GPU has lost can't be read again: {}", message);
                self->dispose();
                onRead();
            };
        }
    });
}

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
    // Units become shares of the root, added to where the outer region starts. With a root 1024
    // pixels wide at scale 2, x 128 and width 64 give 0.25 and 0.125; inside a region that starts
    // at 0.5, x becomes 0.75.
    _part = {_part.x + region->x * across, _part.y + region->y * down, region->width * across, region->height * down};
}

void Texture::dispose() {
    if (_isWhole)
        _root->dispose();
}

} // namespace platform
