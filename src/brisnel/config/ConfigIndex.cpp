/*
 * Turns the JSON of the configuration index into a map by name, and throws when its form is wrong
 * or a required configuration is missing.
 */
#include "brisnel/config/ConfigIndex.h"

#include <nlohmann/json.hpp>

#include <stdexcept>

namespace brisnel {
namespace {

// A missing field and one that isn't a string both give nullopt, so a "cdn-url" of 5 counts as
// none.
std::optional<std::string> textOf(const nlohmann::json& entry, const char* name) {
    const auto value = entry.find(name);
    return value != entry.end() && value->is_string() ? std::optional(value->get<std::string>()) : std::nullopt;
}

} // namespace

ConfigIndex readConfigIndex(const nlohmann::json& value) {
    if (!value.is_object())
        throw std::invalid_argument("Null JSON object");
    const auto entries = value.find("configuration-index");
    if (entries == value.end() || !entries->is_object())
        throw std::invalid_argument("Not valid config index");
    ConfigIndex index;
    for (const auto& [name, entry] : entries->items())
        if (entry.is_object())
            index[name] = {textOf(entry, "cdn-url"), textOf(entry, "server-url")};
    for (const char* name : {BRISNEL_CONFIG, FIRSTTIME_EVENTS, NAV})
        if (!index.contains(name))
            throw std::invalid_argument(std::string("The config index lacks ") + name);
    return index;
}

} // namespace brisnel
