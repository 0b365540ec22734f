/*
 * Derives the game's locale from the device's settings by cutting names such as "en-GB" into
 * language and country.
 */
#include "sorbel/core/Locale.h"

#include "platform/runtime/Device.h"
#include "sorbel/core/TextUtils.h"

namespace sorbel {
namespace {

/// The first two parts of a name such as "zh-Hant-TW".
Locale localeNamed(const std::string& name) {
    std::vector<std::string> parts = split(name, '-');
    // Gives a name without a country an empty second part, so that parts[1] exists: "en" becomes
    // "en" and "".
    parts.resize(2);
    return {parts[0], parts[1]};
}

} // namespace

Locale detectLocale() {
    const Device& device = Device::current();
    if (const Locale locale = localeNamed(device.language); !locale.countryCode.empty())
        return locale;
    Locale locale = localeNamed(device.preferredLanguages.front());
    // A preferred "en" with formats of "en-GB" gives en-GB.
    if (locale.countryCode.empty())
        locale.countryCode = localeNamed(device.formatLocale).countryCode;
    return locale;
}

} // namespace sorbel
