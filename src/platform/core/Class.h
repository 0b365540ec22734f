#pragma once

#include "platform/core/Value.h"

#include <functional>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

namespace platform {

class Class;
class Event;

/// The description of a class: its name, what it derives from, how it is made, and its members by name.
template <class T>
const Class& classOf();

/// How a member is made from assets, in literals. As it is, the member is the child of the object's element that has
/// its name.
struct AssetSource {
    /// The member is made from a symbol of this library...
    std::string_view library = {};
    /// ...with this name. Without a library, it is the child of this name.
    std::string_view name = {};
    /// Packs that are needed besides those that the symbol takes pieces from, separated by commas.
    std::string_view packs = {};
    /// The property that holds the symbol's AssetReference, when that is known only at run time.
    std::string_view reference = {};
    /// The member in which this one is found, by its name or, without one, as the first that fits.
    std::string_view parent = {};
    /// The container of the parent in which alone it is looked for.
    std::string_view parentContainer = {};
    /// The object sets the member itself, in its constructor.
    bool isManual = false;
    /// Where a layout leaves it out, the member stays none...
    bool isOptional = false;
    /// ...or is an empty element that nobody sees, so that no view has to ask.
    bool isExtra = false;
    /// A member that is a view is not added to a parent.
    bool isAddedByHand = false;
};

/// A member that can be read, and mostly written, by its name.
struct Property {
    std::string_view name;
    /// The class or contract that the member points to; none for a plain value.
    const Class& (*type)();
    Value (*get)(const Object&);
    /// None when the property is read-only.
    void (*set)(Object&, const Value&);
    /// None when the member is not made from assets.
    std::optional<AssetSource> asset = {};
};

/// A class at run time. There is one for each described class and each contract, so they are compared by address.
class Class {
public:
    Class(const Class&) = delete;
    Class& operator=(const Class&) = delete;
    ~Class();

    /// The class's own name, without its namespace.
    std::string_view name() const { return _name; }
    /// True for an object of this class, of a class derived from it, or of one that has this contract.
    bool isInstance(const Object& object) const { return _isInstance(object); }

    /// The property of that name, of this class or of the nearest base that has one.
    const Property* property(std::string_view name) const;
    /// The properties of this class and then of its bases. One that a derived class declares again counts once.
    std::vector<const Property*> properties() const;

    /// A new object, constructed with these values in order; none when the class names no such constructor.
    std::shared_ptr<Object> make(std::span<const Value> arguments) const;
    /// Has the object set up what its classes have described so, that of the bases first.
    void setUp(Object& object) const;
    /// What an object of this class can be made around, alone: see MadeAround in Described. None when it can't.
    const Class* madeAround() const { return _madeAround ? &_madeAround() : nullptr; }

private:
    template <class T>
    friend class Description;
    template <class T>
    friend const Class& classOf();
    template <class T>
    static Class describe();

    using Constructor = std::shared_ptr<Object> (*)(std::span<const Value>);

    Class();
    Class(Class&&) noexcept;

    // What a description adds. The templates that call these are compiled for each class, so they do little themselves.
    void add(const Property& property) { _properties.push_back(property); }
    void add(std::size_t argumentCount, Constructor constructor) { _constructors[argumentCount] = constructor; }
    /// Throws when the member would hide a property of a base, which would stay empty.
    void addMember(Property member, const AssetSource& source);
    /// A property of a base, which this class has made from assets.
    void addInherited(std::string_view name, const AssetSource& source);

    std::string_view _name;
    const Class* _base = nullptr;
    bool (*_isInstance)(const Object&) = nullptr;
    std::map<std::size_t, Constructor> _constructors;
    const Class& (*_madeAround)() = nullptr;
    void (*_setUp)(Object&) = nullptr;
    std::vector<Property> _properties;
};

/// Gives a class its description. The class derives from it instead of from its base, and names the contracts that it
/// has besides:
///
///     class ReelView : public Described<ReelView, UIView, IPauseHandler> {
///     public:
///         static void describe(Description<ReelView>& reel) {
///             reel.property<&ReelView::speed, &ReelView::setSpeed>("currentSpeed")
///                 .assets<&ReelView::_frame, &ReelView::_light>();
///         }
///     };
///
/// A base whose classes are made around an object of some kind, as views are around elements, names that kind as
/// MadeAround. Any class below it whose constructor takes such an object alone can then be made so at run time.
template <class T, class Base, class... Contracts>
class Described : public Base, public Contracts... {
public:
    using Base::Base;
    using DescribedClass = T;
    using DescribedBase = Base;

    const Class& objectClass() const override { return classOf<T>(); }
};

} // namespace platform

#include "platform/core/Description.h"
