#pragma once

#include "platform/core/Find.h"
#include "platform/core/Log.h"
#include "platform/runtime/Error.h"
#include "proto/runtime/Message.h"

#include <fmt/format.h>

namespace brisnel {

namespace detail {

template <class T, auto... byDefault>
bool isGiven(const proto::Optional<T, byDefault...>& value) {
    return value.has();
}
template <class T>
bool isGiven(const std::vector<T>& values) {
    return !values.empty();
}
inline bool isGiven(const std::string&) {
    return true;
}

} // namespace detail

/// The entry for an id, the first of several, with all that it leaves open taken from the last entry "default". Without
/// an entry of its own it is that one. Throws when there is neither. The kind is what the entries are for, as "reel".
template <class Config>
Config getDefaultedConfig(const std::vector<Config>& entries, std::string_view id, std::string_view kind) {
    const Config* const own = findIn(entries, id, &Config::id);
    const Config* const byDefault = findIn(std::views::reverse(entries), std::string_view("default"), &Config::id);
    if (!own && !byDefault)
        throw Error(fmt::format("{}{} config is null and no default {} config was found",
                                static_cast<char>(std::toupper(kind[0])), kind.substr(1), kind));
    const Config fallback = byDefault ? *byDefault : Config();
    Config config = own ? *own : fallback;
    const auto complete = [&](std::string_view name, auto& value, const auto& otherwise) {
        if (detail::isGiven(value))
            return;
        if (detail::isGiven(otherwise))
            value = otherwise;
        else
            logWarn("{} value was not found on default {} config", name, kind);
    };
    proto::forEachField(complete, config, fallback);
    return config;
}

} // namespace brisnel
