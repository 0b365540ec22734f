/*
 * Feeds short source texts to the packer's table functions and reads single values back out of the
 * XML that they return. A test writes its sources into the fixture's folder, hands the resulting
 * paths to functions such as audioTables or fontTable, and looks up attributes with find. Sources
 * with mistakes run inside complaintOf, whose text is compared with the expected message, in most
 * cases down to the file and line.
 */
#include "packer/Tables.h"

#include "packer/SourceFolder.h"

#include <pugixml.hpp>

using namespace packer;

namespace {

class TablesTest : public SourceFolder {
protected:
    // Parses the text anew on each call and returns a copy, as the document dies with the
    // function. The path has to end in an attribute. A path that matches nothing yields an empty
    // string and no failure, so a missing node looks the same as an empty attribute.
    static std::string find(const std::string& xml, const char* path) {
        pugi::xml_document document;
        document.load_string(xml.c_str());
        return document.select_node(path).attribute().value();
    }
};

} // namespace

TEST_F(TablesTest, SoundsOfAllFeaturesShareTheirCategories) {
    // Both sources open the category music, but the fade stands in the first alone. The button
    // events are split too: spin in the first source, press in the second.
    const Sources sources{write("a.audio", "category music fadeIn=500\n"
                                           "    lobby  loops=-1 volume=0.5\n"
                                           "on button spin click\n"
                                           "    tap\n"),
                          write("b.audio", "category music\n"
                                           "    slot  streaming=true\n"
                                           "variation tap\n"
                                           "    tap1\n"
                                           "    tap2  volume=0.8\n"
                                           "on button press\n"
                                           "    tap\n")};
    const Tables tables = audioTables(sources, {"lobby", "slot"}, {{"tap1", {}}, {"tap2", {}}});
    const std::string& definitions = tables.at("audio_definitions.xml");
    // Passes if one category element holds both the sound from b.audio and the setting from
    // a.audio, so two separate music elements would fail here.
    EXPECT_EQ(find(definitions, "//category[@name='music' and audio/@name='slot']/@params"), "fadeIn=500");
    EXPECT_EQ(find(definitions, "//audio[@name='lobby']/@params"), "loops=-1,volume=0.5");
    EXPECT_EQ(find(definitions, "//audio[@name='slot']/@streaming"), "true");
    // XPath counts from one, so the second item is tap2, the one with a volume.
    EXPECT_EQ(find(tables.at("audio_variations.xml"), "//variation/item[2]/@params"), "volume=0.8");
    const std::string& events = tables.at("audio_events.xml");
    // The path goes from the node of the press event down to a child node for spin. So the general
    // rule of b.audio has to become the parent of the narrower one in a.audio, although it is read
    // later.
    EXPECT_EQ(find(events, "/*/node[event/@name='press']/node[@classification='spin']/event/@name"), "click");
}

TEST_F(TablesTest, SoundsAreCheckedBeforeTheGameMissesThem) {
    const std::pair<const char*, const char*> mistakes[]{
        {"category msuic", "there is no category \"msuic\""},
        {"category music volme=1", "a sound has no \"volme\""},
        {"category music volume=0.5:x", "\"x\" is not a number"},
        {"category music\n    lost", "there is no sound \"lost\""},
        {"on button click\n    lost", "there is no sound \"lost\""},
    };
    for (const auto& [text, complaint] : mistakes) {
        const auto source = write("a.audio", text);
        // The part before "error: " is cut off, so the place is not compared here. Were there no
        // complaint, find would give npos and substr would throw, which fails the test as well.
        const std::string found = complaintOf(folder, [&] { audioTables({source}, {}, {}); });
        EXPECT_EQ(found.substr(found.find("error: ")), std::string("error: ") + complaint);
    }
}

TEST_F(TablesTest, ParticlesHaveAllThatTheGameReads) {
    // The source names five quantities, and the table still has to hold the others. A life span of
    // 1 and an emitter type of 0 are expected although no line sets them.
    const std::string xml = particleTable(write("sparks.particles", "max 120\n"
                                                                    "size 18 ~6 to 4\n"
                                                                    "color #FF0000 to #FF000000\n"
                                                                    "gravity 0,-300\n"
                                                                    "blend add\n"));
    // "size 18 ~6 to 4" gives a start variance of 6, a finish of 4 and, as no ~ follows the 4, a
    // finish variance of 0. A colour of six digits is opaque, so its alpha is 1; the eight digits
    // of #FF000000 end in 00, so its alpha is 0.
    const std::pair<const char*, const char*> expected[]{
        {"//maxParticles/@value", "120"},       {"//startParticleSizeVariance/@value", "6"},
        {"//finishParticleSize/@value", "4"},   {"//FinishParticleSizeVariance/@value", "0"},
        {"//startColor/@alpha", "1"},           {"//finishColor/@alpha", "0"},
        {"//finishColorVariance/@red", "0"},    {"//gravity/@y", "-300"},
        {"//blendFuncDestination/@value", "1"}, {"//particleLifeSpan/@value", "1"},
        {"//rotationEndVariance/@value", "0"},  {"//emitterType/@value", "0"},
        {"//sourcePositionVariance/@x", "0"},
    };
    for (const auto& [path, value] : expected)
        EXPECT_EQ(find(xml, path), value) << path;
    // The list takes its element type from the first pair, which is why that one is spelled out
    // and the rest can be bare braces. Each mistake stands on the second line, as the expected
    // place says.
    for (const auto& [text, complaint] : {std::pair{"max 5\nsped 4\n", "unknown quantity \"sped\""},
                                          {"max 5\nmax 6\n", "there is another \"max\""},
                                          {"max 5\nblend screen\n", "particles are normal or add, not \"screen\""},
                                          {"max 5\nlife 1 to 2\n", "unexpected \"to\""}}) {
        const auto source = write("bad.particles", text);
        EXPECT_EQ(complaintOf(folder, [&] { particleTable(source); }),
                  std::string("bad.particles:2: error: ") + complaint);
    }
}

TEST_F(TablesTest, ALanguageCanTakeOtherFonts) {
    // The file named here holds no glyphs, which does no harm, as the test looks at font names
    // alone.
    const std::string fonts = "font thin /etc/hostname size=20\nfont fat /etc/hostname size=20\n";
    // RUS_RU stands in two blocks, and the later one wins: first it gets fat along with ENG_US,
    // then thin.
    const std::string xml = fontTable({write("a.fonts", fonts + "languages ENG_US RUS_RU\n"
                                                                "    default  fat\n"
                                                                "languages RUS_RU\n"
                                                                "    default  thin  yOffset=2\n")});
    EXPECT_EQ(find(xml, "//fontMap[@lang='ENG_US']/indirection/@fontName"), "fat");
    EXPECT_EQ(find(xml, "//fontMap[@lang='RUS_RU']/indirection/@fontName"), "thin");
    const auto wrong = write("b.fonts", fonts + "languages ENG_US\n    default  fta\n");
    EXPECT_EQ(complaintOf(folder, [&] { fontTable({wrong}); }), "b.fonts:4: error: there is no font \"fta\"");
}

TEST_F(TablesTest, CapitalsStandInTheMiddleOfTheirLine) {
    const Line line{{}, "font f /usr/share/fonts/truetype/manrope/Manrope-Bold.ttf size=20 outline=2,#000000", {}};
    const std::string xml = describeFont(FontStyle(line), 4);
    // A missing attribute comes back from find as an empty string, on which std::stod throws, so a
    // glyph that is absent cannot pass as a zero.
    const auto read = [&](const char* path) { return std::stod(find(xml, path)); };
    // Character 72 is H, which has no part below the baseline. Its middle, top plus half its
    // height, may differ from the middle of the line by one unit at most.
    const double top = read("//char[@id='72']/@yoffset"), height = read("//char[@id='72']/@height");
    EXPECT_NEAR(top + height / 2, read("//common/@lineHeight") / 2, 1);
    // 65 and 86 are A and V, a pair that has to move closer together, hence a negative amount.
    EXPECT_LT(read("//kerning[@first='65' and @second='86']/@amount"), 0);
}

TEST_F(TablesTest, FontsHaveWhatAnyLanguagePutsBetweenThousands) {
    const std::string font = "font f /usr/share/fonts/truetype/manrope/Manrope-Bold.ttf size=20 characters=";
    for (const char* characters : {"latin", "digits"}) {
        // A glyph that is absent would give an empty xadvance, so any other text shows that it was
        // made. Both character sets have to contain all five separators.
        const std::string xml = describeFont(FontStyle(Line{{}, font + characters, {}}), 1);
        // Comma, dot, no-break space, apostrophe, narrow space.
        for (const char* separator : {"44", "46", "160", "8217", "8239"})
            EXPECT_NE(find(xml, ("//char[@id='" + std::string(separator) + "']/@xadvance").c_str()), "")
                << characters << " " << separator;
    }
}

TEST_F(TablesTest, TextsAreCheckedBeforeAPlayerReadsThem) {
    // The function needs its namespace here, because the variable of the same name already hides
    // it within its own initializer.
    const Alphabets alphabets = packer::alphabets(
        {write("a.fonts", "font f /usr/share/fonts/truetype/manrope/Manrope-Bold.ttf size=20\n"
                          "font amounts /usr/share/fonts/truetype/manrope/Manrope-Bold.ttf size=20 characters=digits\n"
                          "languages ENG_US GER_DE\n"
                          "    default  f\n"
                          "    amount   amounts\n")});
    for (const auto& [text, complaint] :
         {std::pair{"ENG_US\n    win  You’ve won %coins%\nGER_DE\n    win  %coins% für dich\n", ""},
          {"ENG_US\n    win  %coins% won\nGER_DE\n    win  Gewinn\n",
           "4: error: \"win\" has other placeholders than in ENG_US"},
          {"ENG_US\n    win  You’ve won\nGER_DEE\n    win  Gewonnen\n",
           "4: error: there is no font for the language \"GER_DEE\""},
          {"ENG_US\n    win  ½ → 1\n", "2: error: the font \"f\" lacks a character of \"win\": U+2192"}}) {
        const Sources sources{write("a.texts", text)};
        // Both checks run in one call, so the complaint may come from either, and textTables is
        // not reached once checkLetters has thrown.
        EXPECT_EQ(complaintOf(folder,
                              [&] {
                                  checkLetters(sources, alphabets);
                                  textTables("a", sources);
                              }),
                  *complaint ? "a.texts:" + std::string(complaint) : "");
    }
}

TEST_F(TablesTest, APictureStandsForALetter) {
    // The picture is written first because fontStyles already looks into it: the complaint about
    // the missing gem comes from there, before any font is described.
    write("signs.svg", R"(<svg xmlns="http://www.w3.org/2000/svg"><svg id="coin" width="30" height="20"/></svg>)");
    const std::string font = "font f /usr/share/fonts/truetype/manrope/Manrope-Bold.ttf size=20 characters=digits\n";
    const auto styles = fontStyles({write("a.fonts", font + "    sign @  signs.svg  coin\n")});
    const std::string xml = describeFont(styles.at(0), 4);
    // Character 64 is the @ that the sign replaces. The picture measures 30 by 20, and at scale 4
    // that makes 120 by 80.
    EXPECT_EQ(find(xml, "//char[@id='64']/@width"), "120");
    EXPECT_EQ(find(xml, "//char[@id='64']/@height"), "80");
    const auto wrong = write("b.fonts", font + "    sign @  signs.svg  gem\n");
    EXPECT_EQ(complaintOf(folder, [&] { fontStyles({wrong}); }),
              "b.fonts:2: error: " + (folder / "signs.svg").string() + " has no picture \"gem\"");
}
