/*
 * Sets up the game's texts at startup: the command makes the localiser, shares it, and has the
 * service fill it for the device's locale. The service reads the language list, picks the first
 * entry that fits, and hands the fallback, the current language and a number format to the
 * localiser before it registers the base texts. Contents that can't be parsed are logged and done
 * without, while files::Unreadable passes through to whoever runs the command.
 */
#include "sorbel/core/LocalizationService.h"

#include "platform/core/Log.h"
#include "platform/files/Files.h"
#include "platform/files/Xml.h"
#include "sorbel/core/XmlUtils.h"

#include <algorithm>

namespace sorbel {
namespace {

constexpr const char* defaultLanguage = "ENG_US";

files::Path languagesFile() {
    return files::applicationDirectory() / "config/localizer.xml";
}

files::Path baseTextsFile() {
    return files::applicationDirectory() / "config/localization_base.xml";
}

/// The game starts in its default language without the list. One that can only not be read now is worth waiting for.
TextLocalizerDescription readLanguages() {
    try {
        return TextLocalizerDescription::read(parseXml(files::read(languagesFile())).document_element());
    } catch (const files::Unreadable&) {
        throw;
    } catch (const std::exception& error) {
        logError("Could not read the languages from {}: {}", languagesFile().string(), error.what());
        // With no languages listed, languageNameFor() answers ENG_US for every locale.
        return {{}, defaultLanguage};
    }
}

} // namespace

bool TextLocalizerDescription::Language::isFor(const Locale& locale) const {
    return languageCode == locale.languageCode &&
           (countryCodes.empty() ||
            std::find(countryCodes.begin(), countryCodes.end(), locale.countryCode) != countryCodes.end());
}

TextLocalizerDescription TextLocalizerDescription::read(pugi::xml_node root) {
    const pugi::xml_node list = root.child("languages");
    TextLocalizerDescription description{{}, list.attribute("fallback").value()};
    for (const pugi::xml_node language : list.children("language"))
        description.languages.push_back(
            {language.attribute("name").value(), language.attribute("languageCode").value(),
             parseCommaSeparatedAttribute(language, "countryCodes").value_or(std::vector<std::string>())});
    return description;
}

// The order in the file decides: an entry for "en" without countries suits en-GB too, so it has to
// stand behind one that lists GB. The reference points into this description and lives no longer
// than it.
const std::string& TextLocalizerDescription::languageNameFor(const Locale& locale) const {
    const auto language =
        std::find_if(languages.begin(), languages.end(), [&](const Language& known) { return known.isFor(locale); });
    return language == languages.end() ? fallbackLanguageName : language->name;
}

void LocalizationService::setLanguageByLocale(const Locale& locale) {
    const TextLocalizerDescription languages = readLanguages();
    _localizer->setFallbackLanguage(languages.fallbackLanguageName);
    _localizer->setCurrentLanguage(languages.languageNameFor(locale));
    // Numbers follow the device's locale and not the chosen language: en-CA is passed on as it is,
    // even when the texts are ENG_US.
    _localizer->setNumberFormatter(std::make_unique<NumberFormatter>(locale.getString()));
    registerBaseTexts();
}

void LocalizationService::registerBaseTexts() {
    const files::Path file = baseTextsFile();
    if (!std::filesystem::exists(file)) {
        logWarn("Skipping - No base localization file found at: {}", file.string());
        return;
    }
    try {
        _localizer->registerTextLanguageData(parseXml(files::read(file)));
    } catch (const files::Unreadable&) {
        throw;
    } catch (const std::exception& error) {
        logError("Could not read the base texts from {}: {}", file.string(), error.what());
    }
}

void InjectLocalizationCommand::execute() {
    const auto localizer = create<TextLocalizer>();
    // Has to come before make(), as the service's constructor takes the shared localiser by
    // default.
    injector().mapValue(localizer);
    const auto service = injector().make<LocalizationService>();
    service->setLanguageByLocale(detectLocale());
    // Comes last, so a service whose set-up threw is not shared.
    injector().mapValue(service);
}

} // namespace sorbel
