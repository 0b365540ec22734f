/*
 * Looks up and collects properties from a class towards its bases, and runs the set-up the other
 * way, from the bases down. Construction uses the class's own constructors only.
 */
#include "platform/core/Class.h"

#include "platform/core/Find.h"

#include <algorithm>
#include <stdexcept>

namespace platform {

Class::Class() = default;
Class::Class(Class&&) noexcept = default;
Class::~Class() = default;

void Class::addMember(Property member, const AssetSource& source) {
    if (_base && _base->property(member.name))
        throw std::logic_error(std::string(_name) + " and its base both have a member " + std::string(member.name));
    member.asset = source;
    add(member);
}

void Class::addInherited(std::string_view name, const AssetSource& source) {
    const Property* inherited = _base ? _base->property(name) : nullptr;
    if (!inherited)
        throw std::logic_error("No base of " + std::string(_name) + " has a property " + std::string(name));
    // A copy, so the base keeps its own asset source, while get and set still reach the base's
    // member.
    Property member = *inherited;
    member.asset = source;
    add(member);
}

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
            // The walk starts at the derived class, so its declaration wins: with a and b here and
            // b and c in the base, the result is a, b, c, with b from here.
            const bool isRedeclared = std::any_of(all.begin(), all.end(),
                                                  [&](const Property* known) { return known->name == property.name; });
            if (!isRedeclared)
                all.push_back(&property);
        }
    }
    return all;
}

void Class::setUp(Object& object) const {
    if (_base)
        _base->setUp(object);
    if (_setUp)
        _setUp(object);
}

std::shared_ptr<Object> Class::make(std::span<const Value> arguments) const {
    // Constructors are kept by their number of arguments alone, so a later one with the same
    // number replaces the former, and the types of the values play no part in the choice.
    const Constructor constructor = valueIn(_constructors, arguments.size());
    return constructor ? constructor(arguments) : nullptr;
}

} // namespace platform
