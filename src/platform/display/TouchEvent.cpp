/*
 * Works out what a touch is on now by checking its stored path against the stage.
 */
#include "platform/display/TouchEvent.h"

#include "platform/display/Stage.h"

namespace platform {

Node* Touch::target() const {
    const std::shared_ptr<Stage> stage = _stage.lock();
    // The first node still under the stage wins, and the stage itself if none is. Without a stage,
    // the first node counts wherever it is.
    for (const std::shared_ptr<Node>& node : _path)
        if (!stage || &node->root() == stage.get())
            return node.get();
    return stage.get();
}

bool Touch::isOn(const Node& node) const {
    for (const Node* ancestor = target(); ancestor; ancestor = ancestor->parent())
        if (ancestor == &node)
            return true;
    return false;
}

} // namespace platform
