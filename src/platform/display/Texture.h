#pragma once

#include "platform/display/Bitmap.h"
#include "platform/display/Geometry.h"

#include <optional>

struct SDL_Renderer;
struct SDL_Texture;

namespace platform {

/// The pixels that a texture and all its regions share on the GPU. Images whose textures have the same root are drawn
/// in one go.
class TextureRoot : public Described<TextureRoot, Object> {
public:
    explicit TextureRoot(std::shared_ptr<const Bitmap> bitmap);

    int width() const { return _width; }
    int height() const { return _height; }

    /// Gives up the pixels. What is drawn with them draws nothing from now on.
    void dispose();
    bool isDisposed() const { return !_bitmap; }

private:
    int _width;
    int _height;
    std::shared_ptr<const Bitmap> _bitmap;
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
