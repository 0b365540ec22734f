#pragma once

#include "platform/core/Class.h"

namespace sorbel {

/// A piece of behaviour that is attached to a view, and lives as long as the view does.
class IComponent {
public:
    virtual ~IComponent() = default;
};

/// The components of one holder, in the order of adding.
class ComponentManager {
public:
    /// A component is held once, however often it is added.
    void addComponent(std::shared_ptr<IComponent> component);
    void removeComponent(const std::shared_ptr<IComponent>& component) { std::erase(_components, component); }

    /// True when a component is of that class, or has that contract.
    bool hasComponentOfType(const Class& type) const;
    const std::vector<std::shared_ptr<IComponent>>& components() const { return _components; }

    /// Disposes of the components that can be, and drops them all.
    void dispose();

private:
    std::vector<std::shared_ptr<IComponent>> _components;
};

} // namespace sorbel
