/*
 * Chooses a language for a locale, loads its base texts into a TextLocalizer and checks the
 * result, from the detection of the locale to the command that shares both objects in a context.
 * The application directory and the device are global, so the fixture saves them and restores them
 * after every test. The service writes into the localizer it was given, and the tests read the
 * outcome there.
 */
#include "sorbel/core/LocalizationService.h"

#include "platform/context/Context.h"
#include "platform/files/Files.h"
#include "platform/runtime/Device.h"
#include "sorbel/Languages.h"

#include <gtest/gtest.h>

using namespace platform;
using namespace sorbel;

namespace {

class LocalizationServiceTest : public testing::Test {
protected:
    // The members below are initialised before this body runs, so formerDirectory still holds the
    // directory from before the change.
    LocalizationServiceTest() { files::setApplicationDirectory(PACKED_CONTENT "/application"); }
    ~LocalizationServiceTest() override {
        files::setApplicationDirectory(formerDirectory);
        Device::current() = formerDevice;
    }

    std::string languageOf(const Locale& locale) {
        service.setLanguageByLocale(locale);
        return localizer->currentLanguage();
    }

    const files::Path formerDirectory = files::applicationDirectory();
    const Device formerDevice = Device::current();
    // Has to be declared before the service, which is constructed from it.
    std::shared_ptr<TextLocalizer> localizer = create<TextLocalizer>();
    LocalizationService service{localizer};
};

} // namespace

TEST_F(LocalizationServiceTest, ChoosesTheLanguageByTheLocale) {
    // English and Spanish have a form of their own for GB and ES, and their other regions share
    // ENG_US and SPA_CO. Portuguese from Portugal gets the one Portuguese there is here, POR_BR.
    // Chinese needs the region TW, so "Hant" in its place leads to ENG_US like an unknown
    // language.
    const std::pair<Locale, const char*> cases[] = {
        {{"en", "GB"}, "ENG_GB"}, {{"en", "AU"}, "ENG_US"},   {{"en", ""}, "ENG_US"},   {{"es", "ES"}, "SPA_ES"},
        {{"es", "MX"}, "SPA_CO"}, {{"es", ""}, "SPA_CO"},     {{"zh", "TW"}, "CHT_CN"}, {{"zh", "CN"}, "ENG_US"},
        {{"pt", "PT"}, "POR_BR"}, {{"zh", "Hant"}, "ENG_US"}, {{"ko", "KR"}, "ENG_US"}, {{"", ""}, "ENG_US"}};
    for (const auto& [locale, language] : cases)
        EXPECT_EQ(languageOf(locale), language) << locale.getString();
    EXPECT_EQ(localizer->fallbackLanguage(), "ENG_US");
}

TEST_F(LocalizationServiceTest, HasTheBaseTextsAndTheDevicesNumbers) {
    // Korean is not among the languages, so the English text is expected.
    service.setLanguageByLocale({"ko", "KR"});
    EXPECT_EQ(localizer->getText("base_alert_network_error_title"), "Unable to Connect");
    service.setLanguageByLocale({"de", "DE"});
    EXPECT_EQ(localizer->getText("base_alert_retry_action"), "Noch mal");
    // The number format follows the locale as well: German groups digits with dots.
    EXPECT_EQ(localizer->getTextForInt(1234567), "1.234.567");
    // Goes through the texts of every content language, since a translation that lost one of its
    // placeholders would show no size to the player.
    for (const auto& [language, code] : contentLanguages()) {
        localizer->setCurrentLanguage(language);
        const std::string text = localizer->getTextWithNamedParameters("base_alert_space_error_message",
                                                                       {{"size", "200 MB"}, {"space", "7 MB"}});
        EXPECT_NE(text.find("200 MB"), std::string::npos) << text;
        EXPECT_NE(text.find("7 MB"), std::string::npos) << text;
    }
}

TEST_F(LocalizationServiceTest, StartsInEnglishWithoutItsFiles) {
    const files::Path folder = files::Path(testing::TempDir()) / "broken_localization";
    // The element is never closed, so the file exists but cannot be parsed.
    files::write(folder / "config/localization_base.xml", "<contents>");
    files::setApplicationDirectory(folder);
    EXPECT_EQ(languageOf({"fr", "FR"}), "ENG_US");
    // Now the file is missing altogether. Both cases must end in ENG_US although French was asked
    // for, and a text that was never loaded is answered with its id.
    files::setApplicationDirectory(files::applicationDirectory() / "elsewhere");
    EXPECT_EQ(languageOf({"fr", "FR"}), "ENG_US");
    EXPECT_EQ(localizer->getText("title"), "title");
    std::filesystem::remove_all(folder);
}

TEST_F(LocalizationServiceTest, DetectsTheLocaleFromWhatTheDeviceTells) {
    struct Case {
        const char* language;
        const char* preferred;
        const char* formats;
        Locale locale;
    };
    Device& device = Device::current();
    // The region comes from the first source that has one: the language itself (en-GB), then the
    // preferred language (fr with fr-CA gives CA), then the format locale (de with de-AT gives
    // AT), and otherwise it stays empty. The second part of a tag is taken as the region even when
    // it is a script, so zh-Hant-TW gives "Hant".
    for (const Case& facts : {Case{"en-GB", "fr-CA", "de-AT", {"en", "GB"}},
                              {"fr", "fr-CA", "de-AT", {"fr", "CA"}},
                              {"de", "de", "de-AT", {"de", "AT"}},
                              {"de", "de", "de", {"de", ""}},
                              {"zh-Hant-TW", "en", "en", {"zh", "Hant"}}}) {
        device.language = facts.language;
        device.preferredLanguages = {facts.preferred};
        device.formatLocale = facts.formats;
        EXPECT_EQ(detectLocale(), facts.locale) << detectLocale().getString();
    }
}

TEST_F(LocalizationServiceTest, IsSharedInTheContext) {
    // Set before the command runs, because no locale is handed to it: the Spanish text below can
    // come only from the device.
    Device::current().language = "es-ES";
    const auto context = create<Context>();
    context->commandMap()->execute<InjectLocalizationCommand>();
    EXPECT_EQ(context->injector()->get<TextLocalizer>()->getText("base_alert_dismiss_action"), "Aceptar");
    // The localizer in the injector and the static current one must be the same object, or texts
    // would depend on the way a caller reaches it.
    EXPECT_EQ(TextLocalizer::current(), context->injector()->get<TextLocalizer>().get());
    EXPECT_TRUE(context->injector()->has<LocalizationService>());
}
