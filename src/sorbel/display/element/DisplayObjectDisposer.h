#pragma once

#include "platform/display/Node.h"

#include <vector>

namespace sorbel {

/// Keeps the nodes that were given up until the end of the frame's tick, so that nothing goes while it is in use.
class DisplayObjectDisposer {
public:
    static void addDisplayObject(std::shared_ptr<Node> node) { _waiting.push_back(std::move(node)); }
    /// Disposes of as many nodes as are waiting now, the latest first. The game's tick ends with it.
    static void startDisposer();

private:
    static inline std::vector<std::shared_ptr<Node>> _waiting;
};

} // namespace sorbel
