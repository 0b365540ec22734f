#include "platform/core/Object.h"

namespace platform {

std::shared_ptr<const bool> Object::life() const {
    if (!_life)
        _life = std::make_shared<bool>(true);
    return _life;
}

void Dispatch::Retire::operator()(Object* object) const {
    if (!isRunning()) {
        delete object;
        return;
    }
    object->endCallbacks();
    // A new owner, so that the object's running functions can still share it.
    _retired.emplace_back(object, Retire{});
}

void Dispatch::deleteRetired() {
    while (!_retired.empty())
        std::exchange(_retired, {}).clear();
}

} // namespace platform
