#pragma once

#include "platform/display/Drawing.h"

namespace platform {

class Renderer;

/// Keeps the lower part of the screen as one picture while nothing changes there, as behind a dialog or behind the
/// reels. Many images lie over each other there, which the GPU then need not draw again and again.
class Backdrop {
public:
    /// Draws to the window. `former` is what this has drawn there before.
    void draw(Renderer& renderer, const Drawing& drawing, const Drawing& former);
    /// The next drawing doesn't follow the last one, or the GPU has lost what was drawn.
    void forget() { _kept = _drawings = 0; }

private:
    void keep(Renderer& renderer, const Drawing& drawing, std::size_t vertices);

    std::shared_ptr<TextureRoot> _texture;
    /// The quad that shows it, and how many vertices of the drawing it stands for.
    Drawing _picture;
    std::size_t _kept = 0;
    /// How many have stayed as they are in the last drawings.
    std::size_t _steady = 0;
    int _drawings = 0;
};

} // namespace platform
