#pragma once

#include "platform/core/Current.h"
#include "platform/display/Drawing.h"
#include "platform/display/TextureTransfer.h"

#include <cstdint>
#include <functional>
#include <limits>

struct SDL_Renderer;
struct SDL_Window;

namespace platform {

/// The GPU context of the window, which textures are in. What is drawn shows with the next present().
class Renderer : public Current<Renderer> {
public:
    /// What SDL calls the driver that does without a screen.
    static constexpr const char* headlessDriver = "offscreen";
    static bool isHeadless();

    explicit Renderer(SDL_Window* window) : _window(window) { open(); }
    ~Renderer();

    /// Makes the context anew, as after its loss. Throws when the GPU refuses; then there is none until it works.
    void recreate();
    bool isOpen() const { return _renderer; }
    /// Whether the context has all that the screen shows. It lacks some for a while after a loss.
    bool isReady() const { return isOpen() && !_transfer.isAwaited(); }
    /// Tells the context of before a loss from the one after it.
    std::uint64_t generation() const { return _generation; }

    struct Size {
        int width, height;
    };
    /// Of the window, in pixels.
    Size size() const;

    void clear() { fill(255); }
    /// Draws all, or what lies between two of the vertices.
    void draw(const Drawing& drawing, std::size_t begin = 0, std::size_t end = std::numeric_limits<std::size_t>::max());
    /// What is drawn meanwhile goes into the texture instead of the window. False when the GPU has no room for it.
    bool drawInto(TextureRoot& texture, const std::function<void()>& draw);
    /// Replaces what is in a texture.
    void drawTo(TextureRoot& texture, const Drawing& drawing);
    void present();
    /// What the drawing looks like in a window of the current size. Without a screen, the window itself keeps the size
    /// that it was opened with.
    std::shared_ptr<Bitmap> capture(const Drawing& drawing);

    /// The GPU's draw calls of the last drawing.
    std::size_t drawCalls() const { return _drawCalls; }
    TextureTransfer& transfer() { return _transfer; }
    SDL_Renderer* handle() const { return _renderer; }

private:
    void open();
    void fill(std::uint8_t alpha);

    SDL_Window* _window;
    SDL_Renderer* _renderer = nullptr;
    std::uint64_t _generation = 0;
    std::size_t _drawCalls = 0;
    TextureTransfer _transfer{*this};
    /// Waits until the GPU has drawn all that it was given. None where a screen does that.
    void (*_finish)() = nullptr;
};

} // namespace platform
