/*
 * Works out which assets the members of a view class need, and in which order. The constructor
 * fills in defaults for one property, read() orders all of a class so that parents precede their
 * children, and of() keeps the result for each class. assetReference() then gives the reference
 * for a particular object.
 */
#include "sorbel/assets/injector/AssetMetadata.h"

#include "platform/runtime/Error.h"

#include <fmt/format.h>

#include <algorithm>
#include <unordered_map>

namespace sorbel {
namespace {

using Members = std::vector<AssetMetadata>;

/// Adds a member, and then those that it is the parent of.
void add(const AssetMetadata& member, const Members& all, Members& ordered) {
    ordered.push_back(member);
    for (const AssetMetadata& other : all)
        if (other.source().parent == member.memberName())
            add(other, all, ordered);
}

Members read(const Class& viewClass) {
    Members all;
    for (const Property* property : viewClass.properties())
        if (property->asset)
            all.emplace_back(*property);
    // From the base classes down, so that the element of the view comes first.
    std::ranges::reverse(all);
    Members ordered;
    for (const AssetMetadata& member : all) {
        const Property* parent = viewClass.property(member.source().parent);
        // Starts from members that have no parent, or whose parent is a property without an asset;
        // add() brings in the rest.
        if (member.source().parent.empty() || (parent && !parent->asset))
            add(member, all, ordered);
    }
    // Catches misspelt parents, and also members that are each other's parents, since no starting
    // member leads to them.
    for (const AssetMetadata& member : all)
        if (std::ranges::find(ordered, member.memberName(), &AssetMetadata::memberName) == ordered.end())
            throw Error(fmt::format("Unable to find parent metadata with name {}, for the member {} of {}",
                                    member.source().parent, member.memberName(), viewClass.name()));
    return ordered;
}

} // namespace

AssetMetadata::AssetMetadata(const Property& property) : _property(&property), _source(*property.asset) {
    constexpr const char* element = "element";
    // A property "title" without parent or name becomes the child "title" of "element". The
    // element itself is left out, or it would be its own parent.
    if (property.name != element && !bringsElement() && _source.parent.empty()) {
        _source.parent = element;
        if (_source.name.empty())
            _source.name = property.name;
    }
    if (_source.library.empty())
        return;
    if (_source.name.empty())
        throw Error(fmt::format("[AssetMetadata] {} : No metadata value found for key name", property.name));
    _reference =
        create<AssetReference>(std::string(_source.library), std::string(_source.name), std::string(_source.packs));
}

const Members& AssetMetadata::of(const Class& viewClass) {
    static std::unordered_map<const Class*, Members> known;
    const auto members = known.find(&viewClass);
    // References into an unordered_map stay valid when it grows, so callers may keep the result.
    // If read() throws, nothing is stored.
    return members != known.end() ? members->second : known.emplace(&viewClass, read(viewClass)).first->second;
}

std::shared_ptr<const AssetReference> AssetMetadata::assetReference(const Object& target) const {
    const std::string_view name = _source.reference;
    if (name.empty())
        return _reference;
    const Property* holder = target.objectClass().property(name);
    const Value value = holder ? holder->get(target) : Value();
    auto reference = value.object<AssetReference>();
    // A property that holds nothing is allowed and gives a null reference; a missing property or a
    // value of another type is an error.
    if (!holder || (!value.isNone() && !reference))
        throw Error(fmt::format("{} does not refer to an [class AssetReference]", name));
    return reference;
}

} // namespace sorbel
