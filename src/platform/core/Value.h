#pragma once

#include "platform/core/Object.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

namespace platform {

/// A value whose type is known only at run time: nothing, a flag, a number, a text or an object. What the payload of an
/// event and the properties of a described class are read as.
class Value {
public:
    Value() = default;
    Value(std::nullptr_t) {}
    Value(bool value) : _value(value) {}
    template <class Number>
        requires(std::is_arithmetic_v<Number> && !std::is_same_v<Number, bool>)
    Value(Number value)
        : _value(static_cast<std::conditional_t<std::is_integral_v<Number>, std::int64_t, double>>(value)) {}
    template <class Enum>
        requires std::is_enum_v<Enum>
    Value(Enum value) : Value(static_cast<std::underlying_type_t<Enum>>(value)) {}
    Value(std::string value) : _value(std::move(value)) {}
    Value(std::string_view value) : _value(std::string(value)) {}
    Value(const char* value) : _value(std::string(value)) {}
    /// An object, or anything that an object also is.
    template <class T>
    Value(const std::shared_ptr<T>& object) {
        if (!object)
            return;
        if constexpr (std::is_convertible_v<T*, Object*>)
            _value = std::shared_ptr<Object>(object);
        else
            _value = std::dynamic_pointer_cast<Object>(object);
    }

    bool isNone() const { return std::holds_alternative<std::monostate>(_value); }
    bool isBoolean() const { return std::holds_alternative<bool>(_value); }
    bool isInteger() const { return std::holds_alternative<std::int64_t>(_value); }
    bool isNumber() const { return isInteger() || std::holds_alternative<double>(_value); }
    bool isText() const { return std::holds_alternative<std::string>(_value); }
    bool isObject() const { return std::holds_alternative<std::shared_ptr<Object>>(_value); }

    /// The value as that type, or the fallback when it is of another kind. Nothing is converted but numbers.
    bool boolean(bool fallback = false) const;
    double number(double fallback = 0) const;
    /// Cuts the fraction off. What no 64-bit integer can hold gives the fallback.
    std::int64_t integer(std::int64_t fallback = 0) const;
    const std::string& text() const;
    const std::shared_ptr<Object>& object() const;
    /// The object as the class or contract T; none when it isn't one.
    template <class T>
    std::shared_ptr<T> object() const {
        return std::dynamic_pointer_cast<T>(object());
    }

    /// The value as the type of a C++ variable.
    template <class T>
    T as() const;

    /// What a person reads: "none", "true", "12", "1.5", the text itself, or the object's class in brackets.
    std::string toText() const;

    bool operator==(const Value&) const = default;

private:
    std::variant<std::monostate, bool, std::int64_t, double, std::string, std::shared_ptr<Object>> _value;
};

/// A plain object: named values in the order of their first setting. The payload of most events.
class Record : public Object {
public:
    using Entry = std::pair<std::string, Value>;

    Record() = default;
    Record(std::initializer_list<Entry> entries) : _entries(entries) {}

    const Class& objectClass() const override;

    bool has(std::string_view name) const { return find(name); }
    /// None when there is no value of that name.
    const Value& get(std::string_view name) const;
    void set(std::string_view name, Value value);
    void remove(std::string_view name);
    const std::vector<Entry>& entries() const { return _entries; }

private:
    const Entry* find(std::string_view name) const;

    std::vector<Entry> _entries;
};

/// record({{"targetView", view}, {"count", 3}})
std::shared_ptr<Record> record(std::initializer_list<Record::Entry> entries = {});

/// An ordered list of values.
class List : public Object {
public:
    List() = default;
    explicit List(std::vector<Value> entries) : values(std::move(entries)) {}

    const Class& objectClass() const override;

    std::vector<Value> values;
};

template <class T>
T Value::as() const {
    if constexpr (std::is_same_v<T, Value>)
        return *this;
    else if constexpr (std::is_same_v<T, bool>)
        return boolean();
    else if constexpr (std::is_enum_v<T>)
        return static_cast<T>(integer());
    else if constexpr (std::is_integral_v<T>)
        return static_cast<T>(integer());
    else if constexpr (std::is_floating_point_v<T>)
        return static_cast<T>(number());
    else if constexpr (std::is_convertible_v<std::string, T>)
        return T(text());
    else
        return object<typename T::element_type>();
}

} // namespace platform
