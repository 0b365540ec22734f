#pragma once

#include "platform/display/Node.h"

#include <vector>

namespace sorbel {

/// Keeps the nodes that were given up until the end of the frame's tick, so that nothing goes while it is in use.
class DisplayObjectDisposer {
public:
    static void addDisplayObject(std::shared_ptr<Node> node) { _waiting.push_back(std::move(node)); }
    /// Disposes of as many nodes as are waiting now, the latest first. The game's tick ends with it.
    static void startDisposer() {
        for (std::size_t left = _waiting.size(); left > 0; --left) {
            const auto node = std::move(_waiting.back());
            _waiting.pop_back();
            node->dispose();
        }
    }

private:
    static inline std::vector<std::shared_ptr<Node>> _waiting;
};

} // namespace sorbel
