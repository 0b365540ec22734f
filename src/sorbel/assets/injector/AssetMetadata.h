#pragma once

#include "sorbel/assets/injector/AssetReference.h"

#include <vector>

namespace sorbel {

/// A member of a view class that is made from assets, and how its class describes that:
///
///     view.asset("element", {{"library", "gifts"}, {"name", "giftView"}})
///         .asset<&GiftView::_button>("button");
///
///     "library", "name"   The member is made from that symbol.
///     "pack"              Packs to load besides the library's own, separated by commas.
///     "reference"         Another member, an AssetReference, says all that.
///     "parent", "name"    The member is found by that name in another member. Without a name: the first that fits.
///     "parentContainer"   It is looked for in this container of the parent only.
///     "manual"            The view sets the member itself, in its constructor.
///     "optional"          The member may stay empty.
///     "manualAddChild"    The view adds the member, a view, to a parent itself.
///
/// The last three have no value. A member without a source is found in the view's element, by its own name unless
/// "name" tells another.
class AssetMetadata {
public:
    explicit AssetMetadata(const platform::Property& property);

    /// The members that a class declares, parents before what is found in them.
    static const std::vector<AssetMetadata>& of(const platform::Class& viewClass);

    std::string_view memberName() const { return _property->name; }
    const platform::Class& type() const { return _property->type(); }
    platform::Value get(const platform::Object& target) const { return _property->get(target); }
    void set(platform::Object& target, const platform::Value& value) const { _property->set(target, value); }

    bool has(const std::string& key) const { return _keys.contains(key); }
    /// Empty when there is no such key.
    std::string key(const std::string& key) const;
    /// Whether the member's element is not found in that of another member.
    bool bringsElement() const { return has("library") || has("reference") || has("manual"); }
    /// The symbol that the class itself names for the member; none when it names none.
    const std::shared_ptr<const AssetReference>& designedReference() const { return _reference; }
    /// The symbol that the member is made from; none when it isn't made from one.
    std::shared_ptr<const AssetReference> assetReference(const platform::Object& target) const;

private:
    const platform::Property* _property;
    std::map<std::string, std::string> _keys;
    std::shared_ptr<const AssetReference> _reference;
};

} // namespace sorbel
