#pragma once

#include "platform/core/Current.h"
#include "platform/display/Texture.h"

#include <deque>
#include <set>

namespace platform {

/// Takes pictures to the GPU, 4 MB with each frame at the most: a large one in one go would hold the frame up. Those
/// that went with a lost context, it brings again, first of all what is on the screen.
class TextureTransfer : public Current<TextureTransfer> {
public:
    explicit TextureTransfer(const Renderer& renderer) : _renderer(renderer) {}

    /// Calls back when the GPU has all of the texture. In steps of time, and without a window, that is at once.
    static void send(const std::shared_ptr<TextureRoot>& texture, const std::function<void()>& onSent);
    /// Sends as much as there is time for in a frame.
    void onFrame();

    /// After the loss of the context, and the first drawing since.
    void restore();
    /// A lost texture was to be drawn.
    void await(const TextureRoot& texture) { _awaited.insert(&texture); }
    /// Whether one of those isn't back yet.
    bool isAwaited() const { return !_awaited.empty(); }

private:
    struct Waiting {
        std::shared_ptr<TextureRoot> texture;
        std::function<void()> onSent;
    };

    void send(std::size_t mostBytes);
    void onRead(const std::shared_ptr<TextureRoot>& texture);
    void onRestored(const std::shared_ptr<TextureRoot>& texture);

    const Renderer& _renderer;
    std::deque<Waiting> _waiting;
    std::set<std::shared_ptr<TextureRoot>> _lost;
    std::set<const TextureRoot*> _awaited;
};

} // namespace platform
