#include "platform/display/TextureTransfer.h"

#include "platform/display/Renderer.h"
#include "platform/runtime/Loop.h"

#include <algorithm>

namespace platform {

void TextureTransfer::send(const std::shared_ptr<TextureRoot>& texture, const std::function<void()>& onSent) {
    TextureTransfer* const transfer = current();
    if (!transfer)
        return onSent();
    transfer->_waiting.push_back({texture, onSent});
    // Steps of time have to be the same in each run. Which answer of a server is there first in a moment isn't, and
    // would move the frames in which a pack is complete.
    if (Loop::current().isStepped())
        transfer->send(TextureRoot::all);
}

void TextureTransfer::onFrame() {
    constexpr std::size_t mostBytes = 4'000'000;
    send(mostBytes);
}

void TextureTransfer::send(std::size_t mostBytes) {
    while (!_waiting.empty()) {
        TextureRoot& texture = *_waiting.front().texture;
        mostBytes -= texture.send(_renderer, mostBytes);
        if (!texture.isDisposed() && !texture.isSent(_renderer) && !texture.isRefused())
            return;
        const Waiting sent = std::move(_waiting.front());
        _waiting.pop_front();
        Loop::current().guard(sent.onSent);
    }
}

void TextureTransfer::restore() {
    auto textures = TextureRoot::lost(_renderer);
    std::ranges::partition(textures, [this](const auto& texture) { return _awaited.contains(texture.get()); });
    for (const auto& texture : textures)
        // After a second loss, some are still on their way from the first.
        if (_lost.insert(texture).second)
            texture->readAgain([texture] {
                if (current())
                    current()->onRead(texture);
            });
}

void TextureTransfer::onRead(const std::shared_ptr<TextureRoot>& texture) {
    // While there is no picture, nothing can hold it up.
    if (_awaited.contains(texture.get()) && texture->handle(_renderer))
        return onRestored(texture);
    send(texture, [texture] {
        if (current())
            current()->onRestored(texture);
    });
}

void TextureTransfer::onRestored(const std::shared_ptr<TextureRoot>& texture) {
    _awaited.erase(texture.get());
    _lost.erase(texture);
}

} // namespace platform
