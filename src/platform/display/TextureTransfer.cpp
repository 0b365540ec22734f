#include "platform/display/TextureTransfer.h"

#include "platform/display/Renderer.h"
#include "platform/runtime/Loop.h"

namespace platform {

void TextureTransfer::send(const std::shared_ptr<TextureRoot>& texture, const std::function<void()>& onSent) {
    TextureTransfer* const transfer = current();
    if (!transfer)
        return onSent();
    transfer->_waiting.push_back({texture, onSent});
    if (Loop::current().isStepped())
        transfer->send(TextureRoot::all);
}

void TextureTransfer::onFrame(double seconds) {
    // A frame that takes longer anyway has time for more.
    constexpr double bytesPerSecond = 60 * 4e6;
    // Before everything is back there is no picture to hold up.
    send(isRestoring() ? TextureRoot::all : static_cast<std::size_t>(bytesPerSecond * seconds));
}

void TextureTransfer::send(std::size_t mostBytes) {
    while (!_waiting.empty()) {
        TextureRoot& texture = *_waiting.front().texture;
        mostBytes -= texture.send(_renderer, mostBytes);
        if (!texture.isDisposed() && !texture.isSent(_renderer))
            return;
        const Waiting sent = std::move(_waiting.front());
        _waiting.pop_front();
        Loop::current().guard(sent.onSent);
    }
}

void TextureTransfer::restore() {
    for (const auto& texture : TextureRoot::lost(_renderer))
        // After a second loss, some are still on their way from the first.
        if (_lost.insert(texture).second)
            texture->readAgain([texture] {
                send(texture, [texture] {
                    if (current())
                        current()->_lost.erase(texture);
                });
            });
}

} // namespace platform
