/*
 * Reads described properties by name and prints them for logs. Both public functions go through
 * readProperty(), which looks into a record's fields or asks the object's class, and answers none
 * when a getter throws a std::exception. formatAsString() leaves out what says nothing, so a speed
 * of 0 doesn't show.
 */
#include "sorbel/core/ObjectUtils.h"

#include <fmt/format.h>

namespace sorbel {
namespace {

Value readProperty(const Object& object, std::string_view name) {
    if (const auto* record = dynamic_cast<const Record*>(&object))
        return record->get(name);
    const Property* property = object.objectClass().property(name);
    if (!property)
        return {};
    try {
        return property->get(object);
    } catch (const std::exception&) {
        return {};
    }
}

// The names are views, to be used while the object and its fields stay as they are.
std::vector<std::string_view> propertyNamesOf(const Object& object) {
    std::vector<std::string_view> names;
    if (const auto* record = dynamic_cast<const Record*>(&object))
        for (const Record::Entry& entry : record->entries())
            names.push_back(entry.first);
    for (const Property* property : object.objectClass().properties())
        names.push_back(property->name);
    return names;
}

/// False for objects, and for what a property holds that was never set.
bool saysSomething(const Value& value) {
    return value.boolean() || value.number() != 0 || !value.text().empty();
}

} // namespace

Value getPropertyValue(const Object& object, std::string_view path) {
    const std::size_t dot = path.find('.');
    // Takes one step and leaves the rest to the recursion: "player.wallet.coins" reads player
    // here, then asks that object for "wallet.coins". Without a dot, substr() up to npos is the
    // whole path.
    const Value value = readProperty(object, path.substr(0, dot));
    if (dot == std::string_view::npos)
        return value;
    return value.isObject() ? getPropertyValue(*value.object(), path.substr(dot + 1)) : Value();
}

std::string formatAsString(const Object& object, std::vector<std::string_view> propertyNames) {
    if (propertyNames.empty())
        propertyNames = propertyNamesOf(object);
    std::string text = fmt::format("[{}", object.objectClass().name());
    for (const std::string_view name : propertyNames)
        if (const Value value = getPropertyValue(object, name); saysSomething(value))
            text += fmt::format(" {}=\"{}\"", name, value.toText());
    return text + "]";
}

} // namespace sorbel
