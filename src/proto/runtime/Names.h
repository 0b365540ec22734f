#pragma once

#include <array>
#include <string_view>
#include <utility>

// The names of types and of enumerators, as the compiler writes them into a function's name.

namespace proto {

namespace detail {

/// The last part of the name that follows "= " in the function's name: of "… [with T = proto::Award]", "Award".
constexpr std::string_view lastName(std::string_view function) {
    function = function.substr(function.find("= ") + 2);
    function = function.substr(0, function.find_first_of(";]"));
    return function.substr(function.rfind(':') + 1);
}

template <auto Value>
constexpr std::string_view valueName() {
    const std::string_view name = lastName(__PRETTY_FUNCTION__);
    return name.front() == '(' || name.find(')') != name.npos ? std::string_view() : name;
}

template <class E, int... Values>
constexpr std::array<std::string_view, sizeof...(Values)> valueNames(std::integer_sequence<int, Values...>) {
    return {valueName<static_cast<E>(Values)>()...};
}

} // namespace detail

template <class T>
constexpr std::string_view typeName() {
    return detail::lastName(__PRETTY_FUNCTION__);
}

/// The names of an enumeration's values from 0 on; empty where a number has none.
template <class E>
constexpr std::array<std::string_view, 128> valueNames = detail::valueNames<E>(std::make_integer_sequence<int, 128>());

} // namespace proto
