/*
 * Tests bitmap fonts and text fields with a font of plain boxes, whose measures are small enough
 * to work out every place by hand. Texts are recorded through a Painter, and the recorded vertices
 * tell where each letter went. Fonts are also looked up by name and filled up from letter files in
 * the application directory, chosen by the languages of the device. These settings are global, so
 * that test puts them back.
 */
#include "platform/display/TextField.h"

#include "platform/TemporaryStorage.h"
#include "platform/files/Xml.h"
#include "platform/runtime/Device.h"
#include "platform/runtime/Error.h"

#include <gmock/gmock.h>

using namespace platform;
using testing::ElementsAre;

namespace {

/// A font of boxes: "a" is 10 wide, "i" 4, a blank 5, a line 20 high. "ai" is drawn together by 2.
std::shared_ptr<BitmapFont> boxFont(double scale = 1) {
    return create<BitmapFont>(create<Texture>(create<Bitmap>(64, 64), scale), parseXml(R"(<font>
        <info face="Boxes" size="20"/><common lineHeight="20"/>
        <chars>
            <char id="97" x="0" y="0" width="8" height="10" xoffset="1" yoffset="5" xadvance="10"/>
            <char id="105" x="10" y="0" width="2" height="10" xoffset="1" yoffset="5" xadvance="4"/>
            <char id="32" xadvance="5"/>
            <char id="20013" x="20" y="0" width="8" height="10" xadvance="10"/>
            <char id="12289" x="20" y="0" width="8" height="10" xadvance="10"/>
            <char id="12300" x="20" y="0" width="8" height="10" xadvance="10"/>
        </chars>
        <kernings><kerning first="97" second="105" amount="-2"/></kernings>
    </font>)")
                                                                                  .child("font"));
}

/// The left and top edge of each letter.
std::vector<Point> set(std::string_view text, double width, double height, TextStyle style) {
    std::vector<Point> places;
    const Drawing drawing = Painter::record(
        [&](Painter& painter, const DrawState& state) { boxFont()->draw(text, width, height, style, painter, state); });
    // A letter has four vertices, the first at its top left. A blank has no box and leaves no
    // entry here.
    for (std::size_t index = 0; index < drawing.vertices().size(); index += 4)
        places.push_back({drawing.vertices()[index].x, drawing.vertices()[index].y});
    return places;
}

} // namespace

TEST(BitmapFont, SetsLettersSideBySide) {
    // The "i" is drawn closer: 10 - 2 + 1 = 9. It ends at 8 + 4 = 12, so the next "a" stands at
    // 13.
    EXPECT_THAT(set("aia", 100, 20, {.size = 20}), ElementsAre(Point{1, 5}, Point{9, 5}, Point{13, 5}));
    // Size 40 doubles everything. The letter takes 20, so right-aligned it begins at 80 and its
    // box at 82. The line of 40 is centred in 60 at 10, and the offset of 10 makes 20.
    EXPECT_THAT(set("a", 100, 60, {.size = 40, .hAlign = 1, .vAlign = 0.5}), ElementsAre(Point{82, 20}));
    // The texture's scale divides the font's size: 20 / 2.
    EXPECT_DOUBLE_EQ(boxFont(2)->size(), 10);
}

TEST(BitmapFont, BreaksLinesBetweenWords) {
    const TextStyle style{.size = 20};
    // The whole of "a aa" would take 10 + 5 + 20 = 35, so it breaks at the blank, which takes no
    // room on the next line.
    EXPECT_THAT(set("a aa\na", 25, 60, style), ElementsAre(Point{1, 5}, Point{1, 25}, Point{11, 25}, Point{1, 45}));
    // A word wider than the line is broken between its letters.
    EXPECT_THAT(set("aaa", 25, 60, style), ElementsAre(Point{1, 5}, Point{11, 5}, Point{1, 25}));
    // Chinese needs no blank to be broken. These boxes have no offset, so they begin at 0.
    EXPECT_THAT(set("\u4e2d\u4e2d\u4e2d", 25, 60, style), ElementsAre(Point{0, 0}, Point{10, 0}, Point{0, 20}));
    // A single line runs past its width: 10 + 5 + 1 = 16.
    EXPECT_THAT(set("a a", 12, 60, {.size = 20, .isSingleLine = true}), ElementsAre(Point{1, 5}, Point{16, 5}));
}

TEST(BitmapFont, BeginsNoLineWithAFullStopAndEndsNoneWithABracket) {
    // Two boxes would fit on a line. But then the mark would begin the second line or the bracket
    // end the first, so in both texts the middle one moves down.
    for (const char* text : {"中中、", "中「中"})
        EXPECT_THAT(set(text, 25, 60, {.size = 20}), ElementsAre(Point{0, 0}, Point{0, 20}, Point{10, 20})) << text;
    // After the mark a break is allowed, and the "a" below it has its offset of (1, 5).
    EXPECT_THAT(set("中、a", 25, 60, {.size = 20}), ElementsAre(Point{0, 0}, Point{10, 0}, Point{1, 25}));
}

TEST(BitmapFont, TellsHowHighATextIs) {
    EXPECT_DOUBLE_EQ(boxFont()->heightOf("a aa\na", 25, 20), 60);
    // At half the size "a aa" takes 17.5 and fits, which leaves two lines of 10.
    EXPECT_DOUBLE_EQ(boxFont()->heightOf("a aa\na", 25, 10), 20);
}

TEST(BitmapFont, ShrinksTextUntilItFits) {
    // Two lines of two letters would fit the height, but the text shrinks rather than break the
    // word. At half size the last letter begins at 31 / 2 = 15.5.
    const auto places = set("aaaa", 20, 60, {.size = 20, .isAutoScaled = true});
    ASSERT_EQ(places.size(), 4u);
    EXPECT_EQ(places[0].y, places[3].y);
    EXPECT_LT(places[3].x, 16);
    EXPECT_GT(places[3].x, 14);
}

TEST(BitmapFont, BearsAnyText) {
    // Stray and cut-off bytes, and a letter the font lacks, are left out.
    EXPECT_TRUE(set("\xFF\xC3\x80\xE4\xB8", 10, 10, {}).empty());
    EXPECT_TRUE(set("", 10, 10, {}).empty());
    // Nothing fits into no room, so the shrinking has to end by itself and still set all letters.
    EXPECT_EQ(set("aaa", 0, 0, {.isAutoScaled = true}).size(), 3u);
    EXPECT_THROW(create<BitmapFont>(create<Texture>(create<Bitmap>(1, 1)), pugi::xml_node()), Error);
}

TEST(TextField, DrawsUnknownFontsWithTheBuiltInOne) {
    EXPECT_EQ(BitmapFont::named("Comic"), BitmapFont::builtIn());
    const auto font = boxFont();
    BitmapFont::add(font);
    EXPECT_EQ(BitmapFont::named("Boxes"), font);
}

TEST(TextField, TakesWhatItsFontLacksFromTheLettersOfTheDevicesLanguages) {
    const TemporaryStorage storage;
    const files::Path application = files::applicationDirectory();
    const Device device = Device::current();
    files::setApplicationDirectory(storage.directory());
    // Stands in for the Korean letters. This font has Cyrillic but no kana, which tells the two
    // checks below apart.
    files::write(storage / "config/letters-ko.otf", files::read("/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf"));
    files::write(storage / "config/letters-th.otf", "damaged");
    Device::current().language = "en";
    Device::current().preferredLanguages = {"ko-KR"};

    // The font has no letters of its own, so whatever it can write comes from the files.
    const auto description = parseXml(R"(<font><info size="20" outline="2"/><common lineHeight="20"/></font>)");
    const auto titles = create<BitmapFont>(create<Texture>(create<Bitmap>(1, 1)), description.child("font"));
    EXPECT_FALSE(titles->canWrite("あ"));
    EXPECT_TRUE(titles->canWrite("ж"));
    const Drawing drawing = Painter::record(
        [&](Painter& painter, const DrawState& state) { titles->draw("жж", 100, 20, {.size = 20}, painter, state); });
    // Eight times in the colour of the line, and then the letter itself.
    ASSERT_EQ(drawing.vertices().size(), 2 * 9 * 4u);
    // Boxes 8 and 17 are the letters themselves, the last of nine each. The distance between them
    // is one advance, about 18 at size 20.
    EXPECT_NEAR(drawing.vertices()[17 * 4].x - drawing.vertices()[8 * 4].x, 0.9 * 20, 0.1);

    // Who has damaged ones plays without them.
    Device::current().preferredLanguages = {"th-TH"};
    // The same font object goes by the new languages, without being made again.
    EXPECT_FALSE(titles->canWrite("ж"));

    files::setApplicationDirectory(application);
    Device::current() = device;
}

TEST(TextField, HasABoxOfItsOwn) {
    const auto field = create<TextField>(10, 20, "text");
    field->setScaleX(2);
    // Unlike a rectangle, a field changes its box and not its scale: 50 / 2 = 25 in its own space,
    // so 24 hits and 26 does not.
    field->setWidth(50);
    EXPECT_DOUBLE_EQ(field->width(), 50);
    EXPECT_DOUBLE_EQ(field->scaleX(), 2);
    EXPECT_EQ(field->hitTest({24, 19}), field.get());
    EXPECT_EQ(field->hitTest({26, 19}), nullptr);
}
