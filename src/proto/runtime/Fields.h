#pragma once

#include "proto/runtime/Box.h"

#include <concepts>
#include <cstdint>
#include <limits>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// What a message can be made of: the types of fields, and the members that a message has for them.

namespace proto {

using int32 = std::int32_t;
using int64 = std::int64_t;
using uint32 = std::uint32_t;
using uint64 = std::uint64_t;
using std::string;
/// An int32 whose bytes are few also when it is a little below 0.
struct sint32 {};

/// How a value of a field's type is kept in the message: this one is for messages, and takes one that is still being
/// defined.
template <class T>
struct Stored {
    using Value = T;
    using Optional = Box<T>;
    static T absent() { return {}; }
};

template <class T>
    requires std::is_arithmetic_v<T> || std::is_enum_v<T> || std::same_as<T, string>
struct Stored<T> {
    using Value = T;
    using Optional = std::optional<T>;
    static T absent() {
        if constexpr (std::floating_point<T>)
            return std::numeric_limits<T>::quiet_NaN();
        else
            return {};
    }
};

template <>
struct Stored<sint32> : Stored<int32> {};

/// What an optional field of type T can be set to.
template <class Value, class T, class Optional>
concept ValueOf = !std::same_as<std::remove_cvref_t<Value>, Optional> && std::convertible_to<Value, T>;

/// The member for an optional field. It reads as its default while the field is absent; setting it makes the field
/// present, also to the default.
template <class T, auto... byDefault>
class Optional {
public:
    Optional() = default;
    template <ValueOf<T, Optional> Value>
    Optional(Value&& value) {
        set() = std::forward<Value>(value);
    }

    bool has() const { return static_cast<bool>(_value); }
    void clear() { _value.reset(); }

    const T& operator*() const { return has() ? *_value : absent(); }
    const T* operator->() const { return &**this; }
    operator const T&() const { return **this; }

    /// The value to write to, made present.
    T& set() {
        if (!has())
            _value.emplace();
        return *_value;
    }

private:
    static const T& absent() {
        static const T value = sizeof...(byDefault) ? T(byDefault...) : Stored<T>::absent();
        return value;
    }

    typename Stored<T>::Optional _value;
};

enum class Label : std::uint8_t { required, optional, repeated };

// A kind of field: its member, the values that are in the member, and the place for the next value that is read.

template <class T>
struct RequiredField {
    using Type = T;
    using Member = typename Stored<T>::Value;
    static constexpr Label label = Label::required;

    static Member initial() { return Stored<T>::absent(); }
    static auto values(const Member& member) { return std::span(&member, 1); }
    static auto& next(Member& member) { return member; }
};

template <class T, auto... byDefault>
struct OptionalField {
    using Type = T;
    using Member = Optional<typename Stored<T>::Value, byDefault...>;
    static constexpr Label label = Label::optional;

    static Member initial() { return {}; }
    static auto values(const Member& member) { return std::span(&*member, member.has()); }
    static auto& next(Member& member) { return member.set(); }
};

template <class T>
struct RepeatedField {
    using Type = T;
    using Member = std::vector<typename Stored<T>::Value>;
    static constexpr Label label = Label::repeated;

    static Member initial() { return {}; }
    static auto values(const Member& member) { return std::span(member); }
    static auto& next(Member& member) { return member.emplace_back(); }
};

/// What a message class says of one of its fields.
template <class Kind, class Message>
struct Declaration {
    std::string_view name;
    std::uint32_t number;
    typename Kind::Member Message::* member;
};

/// The place of a field among those of its message. A place also stands for those before it: so of the functions that
/// take a place, a call with the last one reaches the one that was declared last.
template <int place>
struct Place : Place<place - 1> {
    static constexpr int value = place;
};
template <>
struct Place<0> {
    static constexpr int value = 0;
};
using LastPlace = Place<62>;

} // namespace proto
