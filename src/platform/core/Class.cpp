#include "platform/core/Class.h"

#include <algorithm>
#include <stdexcept>

namespace platform {

const Property* Class::property(std::string_view name) const {
    const auto own = std::find_if(_properties.begin(), _properties.end(),
                                  [&](const Property& property) { return property.name == name; });
    if (own != _properties.end())
        return &*own;
    return _base ? _base->property(name) : nullptr;
}

std::vector<const Property*> Class::properties() const {
    std::vector<const Property*> all;
    for (const Class* described = this; described; described = described->_base) {
        for (const Property& property : described->_properties) {
            const bool isRedeclared = std::any_of(all.begin(), all.end(),
                                                  [&](const Property* known) { return known->name == property.name; });
            if (!isRedeclared)
                all.push_back(&property);
        }
    }
    return all;
}

std::shared_ptr<Object> Class::make(std::span<const Value> arguments) const {
    const auto constructor = _constructors.find(arguments.size());
    return constructor == _constructors.end() ? nullptr : constructor->second(arguments);
}

} // namespace platform
