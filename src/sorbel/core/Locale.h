#pragma once

#include <string>

namespace sorbel {

/// The language and the country that a device is set to.
struct Locale {
    std::string languageCode;
    /// Empty when there is none.
    std::string countryCode;

    /// As in "en-GB", or "en" without a country.
    std::string getString() const { return languageCode + (countryCode.empty() ? "" : "-") + countryCode; }

    bool operator==(const Locale&) const = default;
};

/// The locale of the device that the game runs on.
Locale detectLocale();

} // namespace sorbel
