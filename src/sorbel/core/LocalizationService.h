#pragma once

#include "platform/context/Command.h"
#include "sorbel/core/Locale.h"
#include "sorbel/core/TextLocalizer.h"

namespace sorbel {

/// The languages that the game speaks, as "config/localizer.xml" lists them.
struct TextLocalizerDescription {
    struct Language {
        /// As texts and assets name it: "ENG_GB".
        std::string name;
        std::string languageCode;
        /// The countries that it is for; any when there is none.
        std::vector<std::string> countryCodes;

        bool isFor(const Locale& locale) const;
    };

    std::vector<Language> languages;
    std::string fallbackLanguageName;

    static TextLocalizerDescription read(pugi::xml_node root);

    /// The first language that suits the locale, or the fallback.
    const std::string& languageNameFor(const Locale& locale) const;
};

/// Chooses the player's language, and fills the localiser with its texts.
class LocalizationService : public Described<LocalizationService, Object> {
public:
    explicit LocalizationService(std::shared_ptr<TextLocalizer> localizer = Shared<TextLocalizer>())
        : _localizer(std::move(localizer)) {}

    /// Chooses the languages and the number format, and registers the texts that are needed before any asset is loaded.
    void setLanguageByLocale(const Locale& locale);

private:
    void registerBaseTexts();

    std::shared_ptr<TextLocalizer> _localizer;
};

/// Makes the localiser and its service, and shares them. The first thing that an application context does.
class InjectLocalizationCommand : public Described<InjectLocalizationCommand, Command> {
public:
    void execute() override;
};

} // namespace sorbel
