/*
 * Registers texts by language and id, and checks how they are looked up and filled with
 * parameters. A lookup goes from the current language to the fallback and ends with the id itself.
 * Replacers and line breaks are applied to the text before its parameters are filled in, and
 * numbers among the parameters go through the number formatter. Some answers depend on the global
 * build properties, so the fixture resets those after every test.
 */
#include "sorbel/core/TextLocalizer.h"

#include "platform/files/Xml.h"
#include "sorbel/core/BuildGlobalProperties.h"

#include <gmock/gmock.h>

using namespace platform;
using namespace sorbel;
using testing::ElementsAre;

namespace {

class TextLocalizerTest : public testing::Test {
protected:
    TextLocalizerTest() {
        localizer.setCurrentLanguage("FRE_FR");
        localizer.setFallbackLanguage("ENG_US");
    }
    ~TextLocalizerTest() override { BuildGlobalProperties::setup(false, false); }

    /// The text as the current language has it.
    std::string filled(std::string_view text, const std::vector<Value>& parameters = {}) {
        // Registering the same id again replaces its text, which lets one test call this
        // repeatedly.
        localizer.registerTextLanguageString("FRE_FR", "id", text);
        return localizer.getTextByArray("id", parameters);
    }
    std::string filledByName(std::string_view text, const Record& parameters) {
        localizer.registerTextLanguageString("FRE_FR", "id", text);
        return localizer.getTextWithNamedParameters("id", parameters);
    }

    TextLocalizer localizer;
};

} // namespace

TEST_F(TextLocalizerTest, FallsBackToTheOtherLanguageAndThenToTheId) {
    localizer.registerTextLanguageData(parseXml(R"(<contents>
        <content lang="ENG_US"><text id="play"> Play </text><text id="stop">Stop</text></content>
        <group><content lang="FRE_FR"><text id="play" maxLength="9"><![CDATA[Jouer]]></text></content></group>
        <content lang="FRE_FR"><text id="play">Jouez</text></content></contents>)"));
    // Content is found inside a group too, and the later entry for the same id wins over "Jouer".
    EXPECT_EQ(localizer.getText("play"), "Jouez");
    EXPECT_EQ(localizer.getText("stop"), "Stop");
    // Validity looks at the current language alone, although getText has just found the English
    // text.
    EXPECT_FALSE(localizer.isIDValid("stop"));
    EXPECT_FALSE(localizer.isLanguageLoaded("GER_DE"));

    // An unknown id serves as its own text and has its parameters filled as well.
    EXPECT_EQ(localizer.getText("lost %1", 5), "lost 5");
    // In a development build, an unknown id is marked so that it stands out on the screen.
    BuildGlobalProperties::setup(false, true);
    EXPECT_EQ(localizer.getText("lost"), "???lost");
    localizer.setTextIDDebugMode(true);
    EXPECT_EQ(localizer.getText("play"), "play");
    EXPECT_EQ(localizer.getTextWithNamedParameters("%play%", {{"play", 1}}), "%play%");
}

TEST_F(TextLocalizerTest, FillsNumberedParametersByTheirWholeNumber) {
    // With eleven parameters, %11 must mean the eleventh and not the first followed by a 1. With a
    // single one it stays as it is and does not become "one1".
    std::vector<Value> eleven(11, Value("x"));
    eleven[0] = 500;
    eleven[10] = 1.5;
    EXPECT_EQ(filled("%1, %11 and %1%1", eleven), "500, 1.5 and 500500");
    EXPECT_EQ(filled("%1 and %11", {{"one"}}), "one and %11");
    EXPECT_EQ(filled("%1"), "%1");
    EXPECT_EQ(filled("100%", {{"one"}}), "100%");
    // Large reals are written out in full, without an exponent.
    EXPECT_EQ(filled("%1 coins", {{2e16}}), "20000000000000000 coins");
}

TEST_F(TextLocalizerTest, FillsNamedParameters) {
    // Names may hold dots, underscores, spaces and digits, and a 0 is a value like any other.
    EXPECT_EQ(filledByName("%size% of %my.free_space 2%", {{"size", 0}, {"my.free_space 2", "9"}}), "0 of 9");
    EXPECT_EQ(filledByName("%size% or %%size%%", {{"size", 5}}), "5 or %5%");
    EXPECT_EQ(filledByName("%space%", {{"size", 5}}), "%space%");
    // The first two signs make a name of their own.
    EXPECT_EQ(filledByName("50% of %size% left", {{"size", 5}}), "50% of %size% left");
    // A comma cannot be part of a name, so the first sign finds no partner and %size% is still
    // recognised.
    EXPECT_EQ(filledByName("50%, %size%", {{"size", 5}}), "50%, 5");
}

TEST_F(TextLocalizerTest, KnowsWhatIsStillToBeFilled) {
    EXPECT_TRUE(TextLocalizer::hasNamedParameters("50% or 20% of %size%"));
    // The words between these two signs must not pass for a parameter.
    EXPECT_FALSE(TextLocalizer::hasNamedParameters("50% or 20%"));
}

TEST_F(TextLocalizerTest, ReplacesBeforeItFillsIn) {
    localizer.addLiteralReplacer("game", "Slots");
    localizer.addLiteralReplacer("game", "Brisnel");
    // The later replacer for "game" wins and replaces the first occurrence only. In the raw string
    // \n is a backslash and an n: it becomes a line break in the text, but stays as it is in the
    // parameter, which is filled in afterwards.
    EXPECT_EQ(filled(R"(%game%\n%game%: %1)", {{R"(a\nb)"}}), "Brisnel\n%game%: a\\nb");
}

TEST_F(TextLocalizerTest, ListsNumberedIds) {
    for (const char* id : {"tip1", "tip2", "tip4"})
        localizer.registerTextLanguageString("ENG_US", id, "Tip");
    // Counting starts at 1 and stops at the first gap, so tip4 is not listed. Texts of the
    // fallback language count too.
    EXPECT_THAT(localizer.getTextIds("tip"), ElementsAre("tip1", "tip2"));
}

TEST_F(TextLocalizerTest, WritesNumbers) {
    EXPECT_EQ(localizer.getTextForInt(-1234), "-1,234");
    // The default writer groups the digits of integers but not those of reals; the German
    // formatter groups both.
    EXPECT_EQ(localizer.getTextForNumber(1234.5), "1234.5");
    localizer.setNumberFormatter(std::make_unique<NumberFormatter>("de-DE"));
    EXPECT_EQ(localizer.getTextForInt(1'000'000), "1.000.000");
    EXPECT_EQ(localizer.getTextForNumber(1234.5), "1.234,5");
    EXPECT_EQ(filled("%1", {{1234}}), "1.234");
    EXPECT_EQ(filledByName("%size%", {{"size", 1234.5}}), "1.234,5");
}

TEST_F(TextLocalizerTest, ChoosesAFormByTheCount) {
    TextLocalizer plural(TextLocalizer::PluralForms::on);
    plural.setCurrentLanguage("ENG_US");
    plural.registerTextLanguageData(parseXml(R"(<c><content lang="ENG_US"><text id="a">any %2</text>
        <text id="coins" plural="1">%1 coin</text><text id="coins" plural="2">%1 coins</text></content></c>)"));
    // The count chooses the form and is also parameter %1, so further arguments start at %2. Here
    // 1 takes the first form, and 0 and 7 take the second.
    EXPECT_EQ(plural.getTextWithPlural("coins", 1), "1 coin");
    EXPECT_EQ(plural.getTextWithPlural("coins", 0), "0 coins");
    EXPECT_EQ(plural.getTextWithPlural("coins", 7), "7 coins");
    // A text without plural forms is used for any count.
    EXPECT_EQ(plural.getTextWithPlural("a", 7, "b"), "any b");
}

TEST_F(TextLocalizerTest, ComparesLanguagesInDebugBuilds) {
    localizer.registerTextLanguageString("ENG_US", "play", "Play");
    localizer.registerTextLanguageString("FRE_FR", "play", "");
    // Outside a debug build the answer is true although the French text is empty; the same texts
    // fail once debugging is on.
    EXPECT_TRUE(localizer.debugValidate("ENG_US"));
    BuildGlobalProperties::setup(true, true);
    EXPECT_FALSE(localizer.debugValidate("ENG_US"));
    localizer.registerTextLanguageString("FRE_FR", "play", "Jouer");
    EXPECT_TRUE(localizer.debugValidate("ENG_US"));
    EXPECT_TRUE(localizer.debugValidate("FRE_FR"));
}
