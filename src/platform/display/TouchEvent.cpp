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

} // namespace platform
