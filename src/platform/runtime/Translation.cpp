/*
 * Looks an English text up in a JSON table that is read once, and falls back to the text itself.
 */
#include "platform/runtime/Translation.h"

#include "platform/files/Files.h"
#include "platform/runtime/Device.h"

#include <nlohmann/json.hpp>

namespace platform {
namespace {

using nlohmann::json;

json readTranslations() {
    const files::Path file = files::applicationDirectory() / "config/translations.json";
    return exists(file) ? json::parse(files::read(file)) : json::object();
}

} // namespace

std::string translationOf(const std::string& english) {
    static const json translations = readTranslations();
    const std::string& locale = Device::current().language;
    const auto found = translations.find(english);
    // Only the part before the hyphen counts: "pt-BR" looks under "pt", and "de" stays whole.
    return found == translations.end() ? english : found->value(locale.substr(0, locale.find('-')), english);
}

} // namespace platform
