#pragma once

#include <fmt/format.h>

#include <string>

namespace platform {

/// What the device's own services say, in the user's language: English words, where the application's file
/// "config/translations.json" has no others.
std::string translationOf(const std::string& english);

/// The same with values in the places of "{}".
template <class... Values>
std::string translated(const std::string& english, const Values&... values) {
    return fmt::vformat(translationOf(english), fmt::make_format_args(values...));
}

} // namespace platform
