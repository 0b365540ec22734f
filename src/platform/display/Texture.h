#pragma once

#include "platform/display/Bitmap.h"
#include "platform/display/Geometry.h"

#include <algorithm>
#include <functional>
#include <limits>
#include <optional>
#include <vector>

struct SDL_Texture;

namespace platform {

class Renderer;

/// The pixels that a texture and all its regions share on the GPU. Images whose textures have the same root are drawn
/// in one go.
class TextureRoot : public Described<TextureRoot, Object> {
public:
    /// Brings the same pixels again, on any thread. Throws when it can't.
    using Source = std::function<std::shared_ptr<const Bitmap>()>;

    /// For small pictures: the bitmap stays in memory, in case that the GPU loses it.
    explicit TextureRoot(std::shared_ptr<const Bitmap> bitmap);
    /// Lets the bitmap go as soon as the GPU has it. A TextureTransfer takes it there, or else its first use does.
    TextureRoot(std::shared_ptr<const Bitmap> bitmap, Source source);
    /// Pixels to be drawn by the GPU itself.
    TextureRoot(int width, int height) : _width(width), _height(height), _isDrawnTo(true) {}
    ~TextureRoot() override;

    int width() const { return _width; }
    int height() const { return _height; }

    /// Has the GPU get the rows from there on again, after they have changed in the bitmap.
    void change(int firstRow) { _sentRows = std::min(_sentRows, firstRow); }
    /// Gives up the pixels. What is drawn with them draws nothing from now on.
    void dispose();
    bool isDisposed() const { return _isDisposed; }
    /// Whether the GPU draws the pixels itself, and may do so again.
    bool isDrawnTo() const { return _isDrawnTo; }

    /// The texture in that context. None once disposed of, while the pixels have still to be brought again, and while
    /// the GPU has no room for it.
    SDL_Texture* handle(const Renderer& renderer);

    static constexpr std::size_t all = std::numeric_limits<std::size_t>::max();
    /// Sends the next rows to the GPU, in so many bytes at the most. Answers how many they were.
    std::size_t send(const Renderer& renderer, std::size_t mostBytes);
    /// Whether the GPU has all of it.
    bool isSent(const Renderer& renderer) const;
    /// Whether the GPU had no room for it several times. It gets there all the same, as soon as there is some.
    bool isRefused() const;

    /// All whose pixels went with a former context, and that have a source for them.
    static std::vector<std::shared_ptr<TextureRoot>> lost(const Renderer& renderer);
    /// Has the source bring the pixels, to be sent again. A texture that it can't bring is disposed of.
    void readAgain(const std::function<void()>& onRead);

private:
    /// Whether the pixels went with a former context, and the source has to bring them again.
    bool isLost(const Renderer& renderer) const;
    bool open(const Renderer& renderer);
    void onRefused();
    void release();

    int _width;
    int _height;
    bool _isDrawnTo = false;
    bool _isDisposed = false;
    /// With a source, only until the GPU has it.
    std::shared_ptr<const Bitmap> _bitmap;
    const Source _source;
    SDL_Texture* _handle = nullptr;
    /// The context that has the handle, and how many rows it has got.
    std::uint64_t _generation = 0;
    int _sentRows = 0;
    /// How often the GPU had no room for it, and when it is asked again.
    int _refusals = 0;
    double _nextAttempt = 0;
};

/// What an image shows: a whole picture on the GPU, or a region of one. Sizes are in units: pixels divided by the scale
/// that the art was made for.
class Texture : public Described<Texture, Object> {
public:
    explicit Texture(std::shared_ptr<const Bitmap> bitmap, double scale = 1)
        : Texture(create<TextureRoot>(std::move(bitmap)), scale) {}
    explicit Texture(std::shared_ptr<TextureRoot> root, double scale);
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
