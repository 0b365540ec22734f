#pragma once

#include "platform/display/Texture.h"

#include <vector>

namespace sorbel {

/// Keeps the textures that were given up until the end of the frame's tick, so that none goes while it is in use.
class TextureDisposer {
public:
    static void addTexture(std::shared_ptr<Texture> texture) { _waiting.push_back(std::move(texture)); }
    /// Disposes of the textures that are waiting, the latest first. The game's tick calls it after the tweens.
    static void startDisposer() {
        for (; !_waiting.empty(); _waiting.pop_back())
            _waiting.back()->dispose();
    }

private:
    static inline std::vector<std::shared_ptr<Texture>> _waiting;
};

} // namespace sorbel
