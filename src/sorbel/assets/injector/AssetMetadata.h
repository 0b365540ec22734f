#pragma once

#include "sorbel/assets/injector/AssetReference.h"

#include <vector>

namespace sorbel {

/// A member of a view class that is made from assets. The class tells how, in its description:
///
///     view.asset("element", {"gifts", "giftView"})
///         .assets<&GiftView::_button, &GiftView::_label>()
///         .asset<&GiftView::_ribbon>({.isOptional = true});
///
/// A member without a source of its own is found in the view's element.
class AssetMetadata {
public:
    explicit AssetMetadata(const Property& property);

    /// The members that a class declares, parents before what is found in them.
    static const std::vector<AssetMetadata>& of(const Class& viewClass);

    std::string_view memberName() const { return _property->name; }
    const Class& type() const { return _property->type(); }
    Value get(const Object& target) const { return _property->get(target); }
    void set(Object& target, const Value& value) const { _property->set(target, value); }

    const AssetSource& source() const { return _source; }
    /// Whether the member's element is not found in that of another member.
    bool bringsElement() const { return !_source.library.empty() || !_source.reference.empty() || _source.isManual; }
    /// The symbol that the class itself names for the member; none when it names none.
    const std::shared_ptr<const AssetReference>& designedReference() const { return _reference; }
    /// The symbol that the member is made from; none when it isn't made from one.
    std::shared_ptr<const AssetReference> assetReference(const Object& target) const;

private:
    const Property* _property;
    AssetSource _source;
    std::shared_ptr<const AssetReference> _reference;
};

} // namespace sorbel
