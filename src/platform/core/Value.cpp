#include "platform/core/Value.h"

#include "platform/core/Class.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <cmath>

namespace platform {
namespace {

/// The shortest digits that give the number back, without an exponent unless it is very large or very small.
std::string textOf(double number) {
    const double size = std::abs(number);
    const bool isPlain = number == 0 || (size >= 1e-6 && size < 1e21);
    char digits[32];
    const auto format = isPlain ? std::chars_format::fixed : std::chars_format::scientific;
    // A negative zero loses its sign.
    return {digits, std::to_chars(digits, std::end(digits), number + 0.0, format).ptr};
}

} // namespace

bool Value::boolean(bool fallback) const {
    const bool* value = std::get_if<bool>(&_value);
    return value ? *value : fallback;
}

double Value::number(double fallback) const {
    if (const auto* integer = std::get_if<std::int64_t>(&_value))
        return static_cast<double>(*integer);
    const double* value = std::get_if<double>(&_value);
    return value ? *value : fallback;
}

std::int64_t Value::integer(std::int64_t fallback) const {
    if (const auto* integer = std::get_if<std::int64_t>(&_value))
        return *integer;
    constexpr double limit = 9223372036854775808.0;
    const double value = number(limit);
    return value >= -limit && value < limit ? static_cast<std::int64_t>(value) : fallback;
}

const std::string& Value::text() const {
    static const std::string empty;
    const std::string* value = std::get_if<std::string>(&_value);
    return value ? *value : empty;
}

const std::shared_ptr<Object>& Value::object() const {
    static const std::shared_ptr<Object> none;
    const auto* value = std::get_if<std::shared_ptr<Object>>(&_value);
    return value ? *value : none;
}

std::string Value::toText() const {
    if (isNone())
        return "none";
    if (isBoolean())
        return boolean() ? "true" : "false";
    if (isInteger())
        return fmt::to_string(integer());
    if (isNumber())
        return textOf(number());
    if (isText())
        return text();
    return fmt::format("[{}]", object()->objectClass().name());
}

const Value& Record::get(std::string_view name) const {
    static const Value none;
    const Entry* entry = find(name);
    return entry ? entry->second : none;
}

void Record::set(std::string_view name, Value value) {
    if (auto* entry = const_cast<Entry*>(find(name)))
        entry->second = std::move(value);
    else
        _entries.emplace_back(name, std::move(value));
}

void Record::remove(std::string_view name) {
    std::erase_if(_entries, [&](const Entry& entry) { return entry.first == name; });
}

const Record::Entry* Record::find(std::string_view name) const {
    const auto entry =
        std::find_if(_entries.begin(), _entries.end(), [&](const Entry& candidate) { return candidate.first == name; });
    return entry == _entries.end() ? nullptr : &*entry;
}

const Class& Record::objectClass() const {
    return classOf<Record>();
}

std::shared_ptr<Record> record(std::initializer_list<Record::Entry> entries) {
    return create<Record>(entries);
}

const Class& List::objectClass() const {
    return classOf<List>();
}

} // namespace platform
