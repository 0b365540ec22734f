#include "platform/display/TouchEvent.h"

#include "platform/display/Container.h"

namespace platform {

Node* Touch::target() const {
    if (_path.empty())
        return nullptr;
    const Node& stage = *_path.back();
    const auto present =
        std::find_if(_path.begin(), _path.end(), [&](const auto& node) { return &node->root() == &stage; });
    return present->get();
}

bool Touch::isOn(const Node& node) const {
    for (const Node* ancestor = target(); ancestor; ancestor = ancestor->parent())
        if (ancestor == &node)
            return true;
    return false;
}

const Touch* TouchEvent::touchOn(const Node& node) const {
    const auto found =
        std::find_if(_touches.begin(), _touches.end(), [&](const Touch& touch) { return touch.isOn(node); });
    return found == _touches.end() ? nullptr : &*found;
}

} // namespace platform
