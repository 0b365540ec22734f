/*
 * Parses JSON text and rebuilds it as values: objects become records, arrays become lists in the
 * same order, and null becomes an empty value.
 */
#include "sorbel/core/JsonUtils.h"

#include "platform/runtime/Error.h"

#include <nlohmann/json.hpp>

namespace sorbel {
namespace {

Value valueOf(const nlohmann::json& json) {
    if (json.is_object()) {
        const auto record = platform::record();
        for (const auto& [name, value] : json.items())
            record->set(name, valueOf(value));
        return record;
    }
    if (json.is_array()) {
        const auto list = create<List>();
        for (const auto& value : json)
            list->values.push_back(valueOf(value));
        return list;
    }
    if (json.is_string())
        return json.get<std::string>();
    if (json.is_boolean())
        return json.get<bool>();
    // A number written as 2 stays an integer, while 2.0 is parsed as floating-point and becomes a
    // double below.
    if (json.is_number_integer())
        return json.get<std::int64_t>();
    return json.is_number() ? Value(json.get<double>()) : Value();
}

} // namespace

Value parseJson(std::string_view text) {
    constexpr int deepestNesting = 200;
    // The depth is checked while parsing, because valueOf() calls itself for each level and would
    // use up the stack on endless nesting. Returning true keeps the parsed value.
    const auto checkDepth = [](int depth, nlohmann::json::parse_event_t, const nlohmann::json&) {
        if (depth > deepestNesting)
            throw Error("The values are nested too deeply");
        return true;
    };
    return valueOf(nlohmann::json::parse(text, checkDepth));
}

} // namespace sorbel
