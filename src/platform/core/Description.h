#pragma once

// The templates behind Class.h, which includes this file.

#include "platform/core/Class.h"

#include <concepts>

namespace platform {

namespace detail {

/// The name of a type without its namespace, as the compiler writes it.
template <class T>
constexpr std::string_view ownName() {
    std::string_view name = __PRETTY_FUNCTION__;
    name = name.substr(name.find("T = ") + 4);
    name = name.substr(0, name.find_first_of(";]"));
    if (const std::size_t colon = name.rfind(':', name.find('<')); colon != std::string_view::npos)
        name.remove_prefix(colon + 1);
    return name;
}

template <class T>
struct Member;
template <class C, class M>
struct Member<M C::*> {
    using Type = M;
};
template <class C, class M>
struct Member<M (C::*)() const> {
    using Type = std::remove_cvref_t<M>;
};
template <class C, class M>
struct Member<M (C::*)()> {
    using Type = std::remove_cvref_t<M>;
};
template <class C, class R, class M>
struct Member<R (C::*)(M)> {
    using Type = std::remove_cvref_t<M>;
};
template <auto Pointer>
using MemberType = typename Member<decltype(Pointer)>::Type;

/// The name of a field without its underscore, as the compiler writes it.
template <auto Field>
constexpr std::string_view fieldName() {
    std::string_view name = __PRETTY_FUNCTION__;
    name = name.substr(0, name.find_first_of(";]"));
    name.remove_prefix(name.rfind(':') + 1);
    return name.substr(name.find_first_not_of('_'));
}

template <class T>
const Class& (*pointedClass())() {
    if constexpr (requires { typename T::element_type; })
        return &classOf<std::remove_const_t<typename T::element_type>>;
    else
        return nullptr;
}

} // namespace detail

/// What describe() fills. Every member is checked by the compiler.
template <class T>
class Description {
public:
    explicit Description(Class& described) : _class(described) {}

    /// A public or private field, or a getter and, when it can be written, its setter.
    template <auto Get, auto Set = nullptr>
    Description& property(std::string_view name) {
        _class.add(access<Get, Set>(name));
        return *this;
    }

    /// Fields that are made from assets before the object is initialised, each from the child that has its name.
    template <auto... Fields>
    Description& assets() {
        (asset<Fields>({}), ...);
        return *this;
    }

    /// The same for those that whoever draws the layout may leave out.
    template <auto... Fields>
    Description& extras() {
        (asset<Fields>({.isExtra = true}), ...);
        return *this;
    }

    /// A field that is made from other assets. Its property has the field's name, without the underscore.
    template <auto Field>
    Description& asset(const AssetSource& source) {
        _class.addMember(access<Field, nullptr>(detail::fieldName<Field>()), source);
        return *this;
    }

    /// A property of a base, which this class has made from assets.
    Description& asset(std::string_view name, const AssetSource& source) {
        _class.addInherited(name, source);
        return *this;
    }

    /// What every object of the class needs, also those of derived classes. It runs once the fields above are there.
    template <auto Function>
    Description& setUp() {
        _class._setUp = [](Object& object) { (static_cast<T&>(object).*Function)(); };
        return *this;
    }

    /// A constructor that can be called with values of these types.
    template <class... Arguments>
    Description& constructor() {
        _class.add(sizeof...(Arguments), [](std::span<const Value> values) -> std::shared_ptr<Object> {
            return [&]<std::size_t... Index>(std::index_sequence<Index...>) {
                return create<T>(values[Index].template as<Arguments>()...);
            }(std::index_sequence_for<Arguments...>());
        });
        return *this;
    }

private:
    template <auto Get, auto Set>
    static Property access(std::string_view name) {
        using Type = detail::MemberType<Get>;
        Property property{name, detail::pointedClass<Type>(), nullptr, nullptr};
        property.get = [](const Object& object) -> Value {
            return std::invoke(Get, const_cast<T&>(static_cast<const T&>(object)));
        };
        if constexpr (!std::is_null_pointer_v<decltype(Set)>)
            property.set = [](Object& object, const Value& value) {
                std::invoke(Set, static_cast<T&>(object), value.as<detail::MemberType<Set>>());
            };
        else if constexpr (std::is_member_object_pointer_v<decltype(Get)>)
            property.set = [](Object& object, const Value& value) { static_cast<T&>(object).*Get = value.as<Type>(); };
        return property;
    }

    Class& _class;
};

template <class T>
Class Class::describe() {
    Class described;
    described._name = detail::ownName<T>();
    described._isInstance = [](const Object& object) { return dynamic_cast<const T*>(&object) != nullptr; };
    if constexpr (requires { typename T::DescribedClass; }) {
        static_assert(std::is_same_v<typename T::DescribedClass, T>, "Derive the class from Described<Class, Base>");
        if constexpr (!std::is_same_v<typename T::DescribedBase, Object>)
            described._base = &classOf<typename T::DescribedBase>();
    }
    if constexpr (std::derived_from<T, Object> && !std::is_abstract_v<T>) {
        if constexpr (std::is_default_constructible_v<T>)
            Description<T>(described).template constructor<>();
        if constexpr (requires { typename T::MadeAround; })
            if constexpr (std::is_constructible_v<T, std::shared_ptr<typename T::MadeAround>>) {
                described._madeAround = &classOf<typename T::MadeAround>;
                Description<T>(described).template constructor<std::shared_ptr<typename T::MadeAround>>();
            }
    }
    if constexpr (requires(Description<T>& description) { T::describe(description); }) {
        Description<T> description(described);
        T::describe(description);
    }
    return described;
}

template <class T>
const Class& classOf() {
    static const Class described = Class::describe<T>();
    return described;
}

} // namespace platform
