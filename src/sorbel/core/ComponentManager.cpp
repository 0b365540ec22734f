/*
 * Holds each component once, compared by its pointer, and finds out by casts what class it has and
 * whether it can be disposed of.
 */
#include "sorbel/core/ComponentManager.h"

#include "sorbel/core/Contracts.h"

#include <algorithm>

namespace sorbel {

void ComponentManager::addComponent(std::shared_ptr<IComponent> component) {
    if (std::find(_components.begin(), _components.end(), component) == _components.end())
        _components.push_back(std::move(component));
}

bool ComponentManager::hasComponentOfType(const Class& type) const {
    return std::any_of(_components.begin(), _components.end(), [&](const auto& component) {
        // IComponent tells no class, so a component that isn't also an Object never matches.
        const auto* object = dynamic_cast<const Object*>(component.get());
        return object && type.isInstance(*object);
    });
}

void ComponentManager::dispose() {
    // The list is emptied first, so a component that removes itself while it is disposed of
    // doesn't disturb the loop.
    for (const auto& component : std::exchange(_components, {}))
        if (auto* disposable = dynamic_cast<IDisposable*>(component.get()))
            disposable->dispose();
}

} // namespace sorbel
