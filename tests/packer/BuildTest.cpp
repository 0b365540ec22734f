/*
 * Runs the packer on a small content folder and checks what lands in the out folder beside it:
 * packs, the release index, fonts, sounds and complaints. The fixture writes valid sources, a test
 * changes some of them and calls build(), which returns the complaints. Names of packs carry a
 * revision, so made() looks a file up by the beginning of its name, and fileIn() unpacks a pack to
 * read one file of it. Order matters: made() sees the latest state of the out folder, so a test
 * that compares two builds has to keep the earlier path before it builds again.
 */
#include "packer/Build.h"

#include "packer/SourceFolder.h"
#include "platform/display/Bitmap.h"
#include "platform/display/VectorFont.h"
#include "platform/sound/Sound.h"

#include <fmt/format.h>
#include <gmock/gmock.h>
#include <nlohmann/json.hpp>
#include <pugixml.hpp>

#include <cstdlib>

using namespace packer;
using namespace std::string_literals;
using testing::ElementsAre;
using testing::EndsWith;
using testing::StartsWith;

namespace {

namespace fs = std::filesystem;

// GoogleTest makes a new fixture for each test, so the sources below are written anew and no test
// sees the changes of another.
class BuildTest : public SourceFolder {
protected:
    BuildTest() {
        write("content/application/config/localizer.xml",
              "<l><language name='ENG_US'/><language name='FRE_FR'/><language name='JPN_JP' languageCode='ja'/></l>");
        write("content/application/config/alerts.texts", "ENG_US\n    ok  It's \"ok\" = <fine>\n");
        write("content/application/assets/words.pak/a.texts", "ENG_US FRE_FR\n    yes  Yes\n");
        write("content/application/assets/words.pak/b.texts", "ENG_US\n    no  No\nFRE_FR\n    no  Non\n");
        write("content/downloads/packs/slot.pak/gem.svg",
              "<svg xmlns='http://www.w3.org/2000/svg' width='8' height='8'><rect width='8' height='8'/></svg>");
        write("content/downloads/packs/slot.pak/math.pb", "as it is");
        // The first line names the message type. The packer turns the rest into the binary form of
        // that message, which the first test compares byte by byte.
        write("content/downloads/config/prize.message", "# proto-message: Award\nname: \"coins\"\nvalue: \"250\"\n");
    }

    // The list holds the complaints and is empty when the build went well.
    std::vector<std::string> build() { return packer::build(folder / "content", folder / "out"); }

    /// The one file for the game or its server whose name begins like that.
    fs::path made(const std::string& start) const {
        // Stays empty when nothing fits, which RebuildsOnlyWhatChanged relies on to see that a
        // pack is gone.
        fs::path result;
        for (const char* part : {application, downloads})
            for (const auto& entry : fs::recursive_directory_iterator(folder / "out" / part))
                if (entry.path().filename().string().starts_with(start)) {
                    // The start has to fit a single file in both folders together. A former
                    // revision that still lies there fails the test here.
                    EXPECT_EQ(result, fs::path()) << "and " << entry.path();
                    result = entry.path();
                }
        return result;
    }

    /// Unpacks with a tool that knows nothing of ours.
    std::string fileIn(const fs::path& pack, const std::string& name) const {
        // The folder has the revision in its name, so two revisions of a pack are unpacked apart
        // and a file of one can't pass for a file of the other.
        const fs::path target = folder / "unpacked" / pack.stem();
        create_directories(target);
        // Because of the cd, a relative path of the pack would be looked up in the target folder.
        // The tool has to be on the PATH.
        const std::string command = "cd " + target.string() + " && cmake -E tar xf " + pack.string();
        EXPECT_EQ(std::system(command.c_str()), 0);
        return readFile(target / name);
    }
};

} // namespace

TEST_F(BuildTest, MakesPacksForEachTierAndListsWhatCanBeDownloaded) {
    ASSERT_EQ(build(), std::vector<std::string>());
    // Quotes stay as they were written, while both angle brackets are escaped.
    EXPECT_NE(readFile(made("alerts.xml")).find("It's \"ok\" = &lt;fine&gt;"), std::string::npos);

    const fs::path words = made("words-all-r");
    // b.texts holds both languages, but each goes to a file of its own.
    EXPECT_EQ(fileIn(words, "words-ENG_US.xml").find("Non"), std::string::npos);
    EXPECT_NE(fileIn(words, "words-FRE_FR.xml").find("Non"), std::string::npos);

    EXPECT_EQ(fileIn(made("slot-xdpi-r"), "math.pb"), "as it is");
    // The gem is 8 units wide and this tier has four pixels for a unit: 8 * 4 = 32.
    EXPECT_NE(fileIn(made("slot-xdpi-r"), "atlas1.xatlas").find("width=\"32\""), std::string::npos);

    const auto index = nlohmann::json::parse(readFile(made("release.json")));
    // The one entry is for slot.pak. The words come from the application folder, so they aren't
    // listed as a download.
    ASSERT_EQ(index["DlcIndex"].size(), 1);
    const auto& packs = index["DlcIndex"][0]["Package"]["assetPacks"];
    // One pack for each of the tiers mdpi, hdpi and xdpi. The index below counts on hdpi being the
    // second.
    ASSERT_EQ(packs.size(), 3);
    const fs::path file = folder / "out/downloads" / packs[1]["assetPack"]["src"].get<std::string>();
    EXPECT_EQ(file, made("slot-hdpi-r"));
    EXPECT_EQ(packs[1]["assetPack"]["length"], file_size(file));

    const fs::path prize =
        folder / "out/downloads" / index["configuration-index"]["prize"]["cdn-url"].get<std::string>();
    // In the protobuf encoding, \n (10) is the tag of field 1 with a length, 5 the length of
    // "coins", \x12 the tag of field 2 and 3 the length of "250". The literal is split because an
    // octal escape takes up to three digits: "\3250" would be read as \325 and a 0.
    EXPECT_EQ(readFile(prize), "\n\5coins\x12\3"
                               "250");
}

TEST_F(BuildTest, RebuildsOnlyWhatChanged) {
    build();
    const fs::path slot = made("slot-mdpi-r"), words = made("words-all-r");
    // The name would be the same if the pack were written again with the same content, so the time
    // is compared as well.
    const auto written = last_write_time(slot);
    write("content/application/assets/words.pak/b.texts", "ENG_US\n    no  No\nFRE_FR\n    no  Nan\n");
    // An editor has the picture open.
    write("content/downloads/packs/slot.pak/.gem.svg.swp", "");
    write("content/downloads/packs/slot.pak/gem.svg~", "");
    write("content/downloads/packs/slot.pak/#gem.svg#", "");
    ASSERT_EQ(build(), std::vector<std::string>());
    EXPECT_EQ(made("slot-mdpi-r"), slot);
    EXPECT_EQ(last_write_time(slot), written);
    // Non became Nan, so the pack has another revision. As made() fails on two matches, this also
    // shows that the old pack was removed.
    EXPECT_NE(made("words-all-r"), words);

    remove_all(folder / "content/application/assets/words.pak");
    build();
    EXPECT_EQ(made("words"), fs::path());
}

TEST_F(BuildTest, MakesAFontOfAllLettersOfALanguage) {
    // The fonts have to be installed on the machine at these paths.
    write("content/application/config/letters.fonts",
          "font letters-ja /usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc characters=japanese");
    write("content/application/assets/fonts.pak/a.fonts",
          "font f /usr/share/fonts/truetype/manrope/Manrope-Bold.ttf size=20\n"
          "languages ENG_US FRE_FR JPN_JP\n"
          "    default  f\n");
    write("content/application/config/alerts.texts", "ENG_US\n    ok  OK\nJPN_JP\n    ok  閉\n");
    ASSERT_EQ(build(), std::vector<std::string>());
    const platform::VectorFont letters(readFile(made("letters-ja.otf")));
    // Of these letters just the first is in a text, so the others come from the language itself.
    // The suffix makes it a string; a loop over the bare literal would also visit its closing
    // zero.
    for (const char32_t letter : U"閉ゃ﨑￥"s)
        EXPECT_TRUE(letters.advance(letter)) << unsigned(letter);
    EXPECT_FALSE(letters.advance(U'瑄'));

    // The encoding has it, but not the font.
    write("content/application/config/alerts.texts", "ENG_US\n    ok  OK\nJPN_JP\n    ok  ≒\n");
    EXPECT_THAT(build(), ElementsAre(EndsWith("the font \"f\" lacks a character of \"ok\": U+2252")));
    // The same letter was accepted above as Japanese. It is the English text that fails now, and
    // the Japanese one adds no second complaint.
    write("content/application/config/alerts.texts", "ENG_US\n    ok  閉\nJPN_JP\n    ok  閉\n");
    EXPECT_THAT(build(), ElementsAre(EndsWith("the font \"f\" lacks a character of \"ok\": U+9589")));
}

TEST_F(BuildTest, KeepsFormerDownloadsForAMonth) {
    const fs::path prize = "content/downloads/config/prize.message";
    const auto day = [](int number) { return std::chrono::system_clock::time_point(std::chrono::days(number)); };
    // Hides the build() of the fixture, to give the packer a date of its own and return the path
    // of the prize that the index names then.
    const auto build = [&](const char* value, int number) {
        write(prize, fmt::format("# proto-message: Award\nname: \"coins\"\nvalue: \"{}\"\n", value));
        EXPECT_EQ(packer::build(folder / "content", folder / "out", day(number)), std::vector<std::string>());
        const auto index = nlohmann::json::parse(readFile(made("release.json")));
        return folder / "out/downloads" / index["configuration-index"]["prize"]["cdn-url"].get<std::string>();
    };
    // The variables are initialized from left to right, so the builds run in the order of their
    // days. On day 60 the first file is 60 days old, but was replaced just 10 days ago.
    const fs::path first = build("1", 0), second = build("2", 50), third = build("3", 60);
    EXPECT_TRUE(exists(first) && exists(second) && exists(third)) << "It was replaced on day 50";
    // The first file was replaced 35 days ago and goes, the second 25 days ago and stays.
    build("3", 85);
    EXPECT_FALSE(exists(first));
    EXPECT_TRUE(exists(second));
    // What is sold again is no former file any more.
    EXPECT_EQ(build("2", 86), second);
    // The second file is the current one, whatever its age. The third was replaced on day 86,
    // which is 114 days ago.
    build("2", 200);
    EXPECT_TRUE(exists(second));
    EXPECT_FALSE(exists(third));
}

TEST_F(BuildTest, LeavesAGameThatRunsWhatWasInstalled) {
    build();
    // canonical() has to be called before the next build, as "installed" leads to another folder
    // afterwards and this one could no longer be found through it.
    const fs::path installed = folder / "out/installed", before = canonical(installed);
    const fs::path words = before / "assets" / made("words-all-r").filename();
    write("content/application/assets/words.pak/b.texts", "ENG_US\n    no  No\nFRE_FR\n    no  Nan\n");
    build();
    // The folder of the running game still has its old pack with the old text.
    EXPECT_EQ(fileIn(words, "words-FRE_FR.xml").find("Nan"), std::string::npos);
    EXPECT_TRUE(exists(installed / "assets" / made("words-all-r").filename()));
    EXPECT_FALSE(exists(installed / "assets" / words.filename())) << "The next game would find both.";

    // Makes the former folder look two days old, so that the next build clears it away.
    last_write_time(before, fs::file_time_type::clock::now() - std::chrono::days(2));
    build();
    EXPECT_FALSE(exists(before));
}

TEST_F(BuildTest, GivesTheSameSoundsTheSameRevisionEverywhere) {
    write("content/downloads/packs/tunes.pak/tunes.audio", "category music\n    hum\n");
    write("content/downloads/packs/tunes.pak/hum.synth", "instrument sine\n    wave 1\nsine A4\n");
    build();
    const fs::path tunes = made("tunes-all-r");
    const std::string hum = fileIn(tunes, "hum.sound");
    EXPECT_GT(platform::Sound::decode(std::as_bytes(std::span(hum)))->frames().size(), platform::Sound::rate / 2);
    // Without the out folder nothing can be taken over from the first build. The same path then
    // means that making the sound again gives the same revision.
    remove_all(folder / "out");
    build();
    EXPECT_EQ(made("tunes-all-r"), tunes);
}

TEST_F(BuildTest, HasTheSoundsOfAPackOnceForAllScreens) {
    write("content/downloads/packs/slot.pak/tunes.audio", "category music\n    hum\n    song\n");
    write("content/downloads/packs/slot.pak/song.ogg", "recorded");
    write("content/downloads/packs/slot.pak/hum.synth", "instrument sine\n    wave 1\nsine A4\n");
    ASSERT_EQ(build(), std::vector<std::string>());
    EXPECT_FALSE(fileIn(made("slot.sounds-all-r"), "hum.sound").empty());
    // A recording is passed on as it is, under another extension. Its content here is no real Ogg,
    // and the build accepts it.
    EXPECT_EQ(fileIn(made("slot.sounds-all-r"), "song.sound"), "recorded");
    // The file isn't in the pack for the screen, so readFile() throws.
    EXPECT_THROW(fileIn(made("slot-xdpi-r"), "hum.sound"), SourceError);
    EXPECT_EQ(nlohmann::json::parse(readFile(made("release.json")))["DlcIndex"].size(), 2);
}

TEST_F(BuildTest, LeavesOutEmptyMarginsAndWhatLooksTheSame) {
    write("content/downloads/packs/slot.pak/gem.svg",
          "<svg xmlns='http://www.w3.org/2000/svg'>"
          "<svg id='tile' width='8' height='8'><rect width='8' height='8'/></svg>"
          "<svg id='dot' width='40' height='30' frames='2'><rect x='20' y='10' width='5' height='6'/></svg>"
          "<svg id='panel' width='20' height='20' slice='9'><rect x='8' y='8' width='4' height='4'/></svg>"
          "<svg id='spark' width='20' height='20'><rect x='8' y='8' width='4' height='4'/></svg></svg>");
    write("content/downloads/packs/slot.pak/rain.particles", "");
    write("content/downloads/packs/slot.pak/gem.layout", "container shower\n    particles drops  rain  spark\n");
    ASSERT_EQ(build(), std::vector<std::string>());
    pugi::xml_document atlas;
    atlas.load_string(fileIn(made("slot-mdpi-r"), "atlas1.xatlas").c_str());
    // pugixml gives 0 for an attribute that is missing, so a picture without a frame has zeros for
    // the last four sizes.
    const auto numbers = [&](const std::string& name, const std::vector<const char*>& attributes) {
        const auto texture = atlas.document_element().find_child_by_attribute("name", name.c_str());
        std::vector<int> values;
        for (const char* attribute : attributes)
            values.push_back(texture.attribute(attribute).as_int());
        return values;
    };
    const std::vector<const char*> sizes{"width", "height", "frameX", "frameY", "frameWidth", "frameHeight"};
    EXPECT_EQ(numbers("tile", sizes), (std::vector{8, 8, 0, 0, 0, 0}));
    // The drawing is 5 by 6 and keeps a margin of 1 on each side: 7 by 8. It begins at 20 - 1 = 19
    // and 10 - 1 = 9, which the frame has as negative offsets, next to the full size of 40 by 30.
    EXPECT_EQ(numbers("dot.1", sizes), (std::vector{7, 8, -19, -9, 40, 30}));
    EXPECT_EQ(numbers("dot.1", {"x", "y"}), numbers("dot.2", {"x", "y"}));
    EXPECT_EQ(numbers("panel", sizes), (std::vector{20, 20, 0, 0, 0, 0})) << "It stretches";
    EXPECT_EQ(numbers("spark", sizes), (std::vector{20, 20, 0, 0, 0, 0})) << "Particles take it whole";
}

TEST_F(BuildTest, PacksLandscapesOfAnyWidthThatFits) {
    const auto draw = [&](int width) {
        const std::string size = fmt::format("width='{}' height='8'", width);
        write(fmt::format("content/downloads/packs/slot.pak/sky{}.svg", width),
              fmt::format("<svg xmlns='http://www.w3.org/2000/svg' {0}><rect {0}/></svg>", size));
    };
    draw(500);
    draw(600);
    ASSERT_EQ(build(), std::vector<std::string>());
    // The image is as wide as the landscape of 600 and isn't widened to a power of two such as
    // 1024.
    EXPECT_EQ(platform::Bitmap::decode(fileIn(made("slot-mdpi-r"), "atlasImage2.webp"))->width(), 600);
    draw(1100);
    EXPECT_THAT(build(),
                ElementsAre(EndsWith("sky1100.svg:1: error: a picture can be 1024 units wide or high, not 1100")));
}

TEST_F(BuildTest, TellsWhereACopiedFileIsBroken) {
    // Both mistakes show on the third line: a comma is missing before "two", and "all" is closed
    // while "one" is still open.
    for (const auto& [name, text] :
         {std::pair("other.json", "{\n\"one\": 1\n\"two\": 2}"), {"other.xml", "<all>\n<one>\n</all>"}}) {
        const fs::path source = write(std::string("content/downloads/config/") + name, text);
        EXPECT_THAT(build(), ElementsAre(StartsWith(source.string() + ":3: error: ")));
        // The next round expects a single complaint, so this file must not be there any more.
        remove(source);
    }
}

TEST_F(BuildTest, ReportsEveryBrokenSourceAndKeepsWhatWasMade) {
    build();
    const fs::path words = made("words-all-r");
    write("content/application/assets/words.pak/a.texts", "FRE_FR\n    no  Nein\n");
    write("content/downloads/packs/slot.pak/gem.svg", "<svg");
    write("content/downloads/packs/twins.pak/one.xml", "");
    write("content/downloads/packs/twins.pak/one.pb", "");
    write("content/downloads/packs/rain.pak/rain-drops.particles", "");
    write("content/downloads/config/prize.message", "# proto-message: Award\nnmae: \"coins\"\n");
    // Whoever writes this means the picture to wait, not to be away until then.
    write("content/downloads/packs/shop.pak/gem.svg",
          "<svg xmlns='http://www.w3.org/2000/svg' width='8' height='8'><rect width='8' height='8'/></svg>");
    write("content/downloads/packs/shop.pak/gem.layout",
          "container shop\n    gem  ware\n    state attract\n        ware  0.3  0.5 scale=1.2\n");
    // Six things are wrong: a French "no" that b.texts has too, an SVG that breaks off, two files
    // called "one", the particles "rain-drops", a misspelt field and the layout of the shop. One
    // mistake must not hide the others.
    const auto errors = build();
    EXPECT_EQ(errors.size(), 6) << testing::PrintToString(errors);
    EXPECT_EQ(made("words-all-r"), words);
}
