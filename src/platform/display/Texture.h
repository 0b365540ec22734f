#pragma once

#include "platform/display/Bitmap.h"
#include "platform/display/Geometry.h"

#include <optional>

struct SDL_Texture;

namespace platform {

class Renderer;

/// The pixels that a texture and all its regions share on the GPU. Images whose textures have the same root are drawn
/// in one go.
class TextureRoot : public Described<TextureRoot, Object> {
public:
    explicit TextureRoot(const std::shared_ptr<const Bitmap>& bitmap);
    /// Pixels to be drawn by the GPU itself.
    TextureRoot(int width, int height) : _width(width), _height(height) {}
    ~TextureRoot() override;

    int width() const { return _width; }
    int height() const { return _height; }

    /// New pixels of the same size.
    void setBitmap(std::shared_ptr<const Bitmap> bitmap);
    /// Gives up the pixels. What is drawn with them draws nothing from now on.
    void dispose();
    bool isDisposed() const { return _isDisposed; }
    /// Whether the GPU draws the pixels itself, and may do so again.
    bool isDrawnTo() const { return _isDrawnTo; }

    /// The texture in that context; none once disposed of, or when the pixels went with a former context.
    SDL_Texture* handle(const Renderer& renderer);

private:
    void upload(const Renderer& renderer);
    void release();

    int _width;
    int _height;
    bool _isDisposed = false;
    /// The pixels, until the GPU has them. Should it lose them, they are still there if someone else holds them.
    std::shared_ptr<const Bitmap> _bitmap;
    std::weak_ptr<const Bitmap> _source;
    bool _isDrawnTo = true;
    SDL_Texture* _handle = nullptr;
    std::uint64_t _generation = 0;
};

/// What an image shows: a whole picture on the GPU, or a region of one. Sizes are in units: pixels divided by the scale
/// that the art was made for.
class Texture : public Described<Texture, Object> {
public:
    explicit Texture(const std::shared_ptr<const Bitmap>& bitmap, double scale = 1);
    /// A region of another texture, or all of it, with a frame or none.
    Texture(const std::shared_ptr<Texture>& whole, std::optional<Rect> region, std::optional<Rect> frame = {});

    /// The size of the pixels, without the frame.
    double width() const { return _width; }
    double height() const { return _height; }
    double scale() const { return _scale; }

    /// The box that the pixels were trimmed out of. An image has its size, and the pixels lie in it at (-x, -y).
    const std::optional<Rect>& frame() const { return _frame; }

    const std::shared_ptr<TextureRoot>& root() const { return _root; }
    /// The part of the root that the texture shows, from 0 to 1 each way.
    const Rect& part() const { return _part; }

    /// Gives up the pixels, if this is the whole picture. A region leaves them to the others.
    void dispose();

protected:
    Texture(std::shared_ptr<TextureRoot> root, double scale);

private:
    std::shared_ptr<TextureRoot> _root;
    bool _isWhole;
    double _scale;
    double _width;
    double _height;
    Rect _part;
    std::optional<Rect> _frame;
};

} // namespace platform
