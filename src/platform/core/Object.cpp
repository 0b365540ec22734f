#include "platform/core/Object.h"

namespace platform {

std::shared_ptr<Object> Object::complete(Object* object) {
    std::shared_ptr<Object> owner(object, Dispatch::Retire{}, PoolAllocator<Object>());
    object->onCreated();
    return owner;
}

std::shared_ptr<const bool> Object::life() const {
    if (!_life)
        _life = std::make_shared<bool>(true);
    return _life;
}

std::vector<std::shared_ptr<Object>>& Dispatch::retired() {
    static thread_local std::vector<std::shared_ptr<Object>> objects;
    return objects;
}

void Dispatch::Retire::operator()(Object* object) const {
    if (!isRunning()) {
        delete object;
        return;
    }
    object->endCallbacks();
    // A new owner, so that the object's running functions can still share it.
    retired().emplace_back(object, Retire{}, PoolAllocator<Object>());
    _hasRetired = true;
}

void Dispatch::deleteRetired() {
    // What is deleted may let go of further objects, which are then deleted at once.
    auto& objects = retired();
    _hasRetired = false;
    while (!objects.empty()) {
        const std::shared_ptr<Object> last = std::move(objects.back());
        objects.pop_back();
    }
}

} // namespace platform
