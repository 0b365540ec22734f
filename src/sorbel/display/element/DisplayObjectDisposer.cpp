/*
 * Disposes of waiting nodes from the back, each taken off the list before its dispose() runs.
 */
#include "sorbel/display/element/DisplayObjectDisposer.h"

namespace sorbel {

void DisplayObjectDisposer::startDisposer() {
    for (std::size_t left = _waiting.size(); left > 0; --left) {
        const auto node = std::move(_waiting.back());
        _waiting.pop_back();
        node->dispose();
    }
}

} // namespace sorbel
