/*
 * Turns a font line of the sources into a bitmap font, as a table of letters and an image, or into
 * a smaller TrueType font. FontStyle reads the line and the signs below it, which are drawings
 * that take the place of letters. Letters then opens the font at one scale, measures the
 * characters and arranges them on one sheet. The table and the image are made by two separate
 * objects, so they fit together only because both measure in the same way. vectorFont goes another
 * way, through HarfBuzz, and doesn't use the signs.
 */
#include "packer/BitmapFont.h"

#include "packer/Canvas.h"
#include "packer/Xml.h"

#include <cairo-ft.h>
#include <fmt/format.h>
#include <hb-ft.h>
#include <hb-subset.h>
#include <unicode/ucnv.h>
#include <unicode/uniset.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <memory>

namespace packer {

namespace {

// Both ends belong to it.
struct Range {
    char32_t first, last;
};

/// Stands between the thousands in French.
constexpr char32_t narrowSpace = 0x202F;

/// All that an encoding has. One that was made for a language has its letters, and few others.
std::vector<Range> rangesOf(const char* encoding) {
    UErrorCode error = U_ZERO_ERROR;
    const icu::LocalUConverterPointer converter(ucnv_open(encoding, &error));
    icu::UnicodeSet set;
    // Takes in the characters that the encoding can only write by a fallback, besides those that
    // survive the way there and back.
    ucnv_getUnicodeSet(converter.getAlias(), set.toUSet(), UCNV_ROUNDTRIP_AND_FALLBACK_SET, &error);
    std::vector<Range> ranges;
    for (int i = 0; i < set.getRangeCount(); ++i)
        ranges.push_back({char32_t(set.getRangeStart(i)), char32_t(set.getRangeEnd(i))});
    return ranges;
}

// Filled when the program starts, including the two sets that ICU works out. From '+' to '9' are
// the digits and the signs + , - . and /.
const std::map<std::string, std::vector<Range>> characterSets{
    // With what stands between the thousands in any language.
    {"digits", {{' ', ' '}, {'+', '9'}, {'%', '%'}, {0xA0, 0xA0}, {0x2019, 0x2019}, {narrowSpace, narrowSpace}}},
    // With the punctuation that all languages use, and the signs of currencies.
    {"latin",
     {{0x20, 0x7E},
      {0xA0, 0x17F},
      {0xE3F, 0xE3F},
      {0x2013, 0x2026},
      {narrowSpace, narrowSpace},
      {0x20A0, 0x20C0},
      {0x2122, 0x2122}}},
    {"cyrillic", {{0x401, 0x451}}},
    {"japanese", rangesOf("Shift_JIS")},
    {"chinese", rangesOf("Big5-HKSCS")},
};

/// Pairs beyond these are too rare for their weight.
constexpr char32_t lastKernedCharacter = 0x7E;

// One character of the sheet. The index is 0 if the font lacks the character and a sign stands in
// for it, and the spot is empty for what has no ink, such as a space.
struct Glyph {
    char32_t character;
    unsigned long index;
    cairo_text_extents_t extents;
    Spot spot;
    /// None for a letter.
    const Picture* sign;
};

/// What HarfBuzz has made goes at the end.
template <class Type>
std::unique_ptr<Type, void (*)(Type*)> owned(Type* object, void (*destroy)(Type*)) {
    return {object, destroy};
}

/// A TrueType font, opened at the size of one tier, with its letters arranged on a sheet.
class Letters {
public:
    // Keeps a reference to the style, which must outlive this object.
    Letters(const FontStyle& style, double scale) : _style(style), _scale(scale) {
        if (FT_Init_FreeType(&_library) || FT_New_Face(_library, style.file.c_str(), style.face, &_face))
            throw SourceError(style.place, fmt::format("{} is no font", style.file.string()));
        // FreeType takes a width of 0 to mean the same as the height.
        FT_Set_Pixel_Sizes(_face, 0, FT_UInt(std::lround(pixels())));
        _cairoFace = cairo_ft_font_face_create_for_ft_face(_face, FT_LOAD_NO_HINTING);
    }
    ~Letters() {
        // The reverse of the order in which they were made: Cairo's face uses the FreeType face,
        // and that one belongs to the library.
        cairo_font_face_destroy(_cairoFace);
        FT_Done_Face(_face);
        FT_Done_FreeType(_library);
    }
    // A copy would free the same handles a second time.
    Letters(const Letters&) = delete;
    Letters& operator=(const Letters&) = delete;

    std::set<char32_t> characters() const;
    std::string describe();
    std::string draw();

private:
    double pixels() const { return _style.size * _scale; }
    double outline() const { return _style.outlineWidth * _scale; }
    /// From the letter's origin to the left and top of its spot.
    int leftOf(const Glyph& glyph) const { return int(std::floor(glyph.extents.x_bearing - outline())); }
    // Cairo counts downwards from the baseline, so the top of a letter is negative. With a bearing
    // of -10.3 and an outline of 1, floor(-11.3) gives -12, and no ink is cut off.
    int topOf(const Glyph& glyph) const { return int(std::floor(glyph.extents.y_bearing - outline())); }

    /// 0 for what the font lacks.
    unsigned long indexOf(char32_t character) const;
    void prepare(cairo_t* context) const;
    // Fills the glyphs, the sheet and the height of capitals, which the table and the image need
    // first. It appends to the glyphs, so it may run only once on an object.
    void measure();
    cairo_text_extents_t extentsOf(cairo_t* context, unsigned long index) const;
    cairo_text_extents_t extentsOf(const Picture& sign) const;
    /// Pixels a unit of the sign, which is a little higher than the letters.
    double scaleOf(const Picture& sign) const { return pixels() / sign.box.height; }
    void appendKernings(pugi::xml_node font) const;

    const FontStyle& _style;
    double _scale;
    FT_Library _library = nullptr;
    FT_Face _face = nullptr;
    cairo_font_face_t* _cairoFace = nullptr;
    // Above the baseline, so positive, and 0 until measure() has run.
    double _capitalHeight = 0;
    std::vector<Glyph> _glyphs;
    Sheet _sheet;
};

unsigned long Letters::indexOf(char32_t character) const {
    const unsigned long own = FT_Get_Char_Index(_face, character);
    // Many fonts have only one space.
    return own == 0 && character == narrowSpace ? FT_Get_Char_Index(_face, ' ') : own;
}

void Letters::prepare(cairo_t* context) const {
    cairo_set_font_face(context, _cairoFace);
    cairo_set_font_size(context, pixels());
}

cairo_text_extents_t Letters::extentsOf(cairo_t* context, unsigned long index) const {
    cairo_text_extents_t extents;
    const cairo_glyph_t drawn{index, 0, 0};
    cairo_glyph_extents(context, &drawn, 1, &extents);
    return extents;
}

cairo_text_extents_t Letters::extentsOf(const Picture& sign) const {
    const double width = sign.box.width * scaleOf(sign), height = sign.box.height * scaleOf(sign);
    // Puts the middle of the sign at the middle of the capitals. With capitals of 14 pixels and a
    // sign of 20, the top lies at -17 and the bottom at 3, both 10 away from -7. The sign has no
    // bearing at the left and advances by its own width.
    return {0, -(_capitalHeight + height) / 2, width, height, width, 0};
}

void Letters::measure() {
    // Nothing is drawn on it. Cairo needs a context to measure letters.
    const Canvas canvas(1, 1);
    prepare(canvas.context());
    // Has to come before the loop, since the extents of signs are reckoned from it.
    _capitalHeight = -extentsOf(canvas.context(), FT_Get_Char_Index(_face, 'H')).y_bearing;
    std::vector<Spot> spots;
    for (const char32_t character : _style.characters) {
        const unsigned long index = indexOf(character);
        // A sign goes before the font's own letter, even if the font has one.
        const auto found = _style.signs.find(character);
        const Picture* sign = found == _style.signs.end() ? nullptr : &found->second;
        if (index == 0 && !sign)
            continue;
        Glyph glyph{character, index, sign ? extentsOf(*sign) : extentsOf(canvas.context(), index), {}, sign};
        // A space has no ink and keeps an empty spot, but stays in the list because the table
        // needs its advance.
        if (glyph.extents.width > 0) {
            const auto& extents = glyph.extents;
            // Rounds both edges outwards. A bearing of 0.6, a width of 7.8 and an outline of 1
            // reach from floor(-0.4) = -1 to ceil(9.4) = 10, so the spot is 11 wide.
            glyph.spot.width = int(std::ceil(extents.x_bearing + extents.width + outline())) - leftOf(glyph);
            glyph.spot.height = int(std::ceil(extents.y_bearing + extents.height + outline())) - topOf(glyph);
        }
        _glyphs.push_back(glyph);
        spots.push_back(glyph.spot);
    }
    // Gives the spots their places. They are in the order of the glyphs, so the loop at the end
    // can copy them back by index.
    const auto sheets = arrange(spots);
    // No sheet at all means that there was no character to arrange. More than one can't be used,
    // as the table names a single page.
    if (sheets.size() != 1)
        throw SourceError(_style.place, "has no characters, or more than fit into one image: make it smaller");
    _sheet = sheets.front();
    for (size_t i = 0; i < spots.size(); ++i)
        _glyphs[i].spot = spots[i];
}

// Works without measure(), since it asks only what the font or the signs have. What neither has is
// left out, just as measure() leaves it out.
std::set<char32_t> Letters::characters() const {
    std::set<char32_t> characters;
    for (const char32_t character : _style.characters)
        if (indexOf(character) != 0 || _style.signs.contains(character))
            characters.insert(character);
    return characters;
}

std::string Letters::describe() {
    measure();
    // Centres the capitals in the line. In a line of 24 pixels, capitals of 14 get their baseline
    // at (24 + 14) / 2 = 19, with 5 pixels free above and 5 below.
    const long baseline = std::lround((lineHeight * pixels() + _capitalHeight) / 2);
    pugi::xml_document document;
    pugi::xml_node font = document.append_child("font");
    pugi::xml_node info = font.append_child("info");
    set(info, "face", _style.name);
    set(info, "size", std::lround(pixels()));
    if (outline() > 0) {
        set(info, "outline", outline());
        set(info, "outlineColor", "0x" + _style.outlineColor.substr(1, 6));
    }
    pugi::xml_node common = font.append_child("common");
    set(common, "lineHeight", std::floor(lineHeight * pixels()));
    set(common, "base", double(baseline));
    set(common, "scaleW", _sheet.width);
    set(common, "scaleH", _sheet.height);
    set(common, "pages", 1);
    pugi::xml_node page = font.append_child("pages").append_child("page");
    set(page, "id", 0);
    set(page, "file", _style.name + "_bitmap.webp");
    pugi::xml_node chars = font.append_child("chars");
    set(chars, "count", _glyphs.size());
    for (const Glyph& glyph : _glyphs) {
        pugi::xml_node letter = chars.append_child("char");
        set(letter, "id", unsigned(glyph.character));
        set(letter, "x", glyph.spot.x);
        set(letter, "y", glyph.spot.y);
        set(letter, "width", glyph.spot.width);
        set(letter, "height", glyph.spot.height);
        set(letter, "xoffset", glyph.spot.width ? leftOf(glyph) : 0);
        set(letter, "yoffset", glyph.spot.width ? baseline + topOf(glyph) : 0);
        // Outlines stand beside each other, not on the neighbour.
        set(letter, "xadvance", std::lround(glyph.extents.x_advance + outline()));
        set(letter, "page", 0);
        set(letter, "chnl", 15);
    }
    appendKernings(font);
    return toText(document);
}

// Shapes each pair of plain letters and notes where the first one advances differently than it
// does alone. Signs are passed over, as the font knows nothing of their width.
void Letters::appendKernings(pugi::xml_node font) const {
    const auto shaper = owned(hb_ft_font_create_referenced(_face), hb_font_destroy);
    const auto buffer = owned(hb_buffer_create(), hb_buffer_destroy);
    pugi::xml_node kernings = font.append_child("kernings");
    for (const Glyph& first : _glyphs) {
        // Both orders of a pair are tried, since "AV" and "VA" are separate entries.
        for (const Glyph& second : _glyphs) {
            if (first.sign || second.sign || first.character > lastKernedCharacter ||
                second.character > lastKernedCharacter)
                continue;
            const uint32_t pair[]{first.character, second.character};
            hb_buffer_clear_contents(buffer.get());
            hb_buffer_add_utf32(buffer.get(), pair, 2, 0, 2);
            hb_buffer_guess_segment_properties(buffer.get());
            hb_shape(shaper.get(), buffer.get(), nullptr, 0);
            unsigned count = 0;
            const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer.get(), &count);
            // Two letters that were joined into one glyph have no distance between them to
            // correct.
            if (count != 2)
                continue;
            // HarfBuzz counts in 64ths of a pixel here. An advance of 576 is 9 pixels; if the
            // letter alone advances by 10.4, the amount is -1.4, rounded to -1. The outline isn't
            // part of it, because xadvance already has it.
            const long amount = std::lround(positions[0].x_advance / 64.0 - first.extents.x_advance);
            if (amount == 0)
                continue;
            pugi::xml_node kerning = kernings.append_child("kerning");
            set(kerning, "first", unsigned(first.character));
            set(kerning, "second", unsigned(second.character));
            set(kerning, "amount", amount);
        }
    }
    set(kernings, "count", std::distance(kernings.begin(), kernings.end()));
}

std::string Letters::draw() {
    measure();
    const Canvas canvas(_sheet.width, _sheet.height);
    cairo_t* context = canvas.context();
    prepare(context);
    unsigned outlineColor = 0;
    std::sscanf(_style.outlineColor.c_str(), "#%6x", &outlineColor);
    for (const Glyph& glyph : _glyphs) {
        // The origin of the letter, placed so that its ink and outline begin at the edge of the
        // spot. With a spot at 30 and a left edge of -2, the origin is at 32.
        const cairo_glyph_t drawn{glyph.index, double(glyph.spot.x - leftOf(glyph)),
                                  double(glyph.spot.y - topOf(glyph))};
        if (glyph.sign) {
            cairo_save(context);
            // A picture is drawn from its top left corner, so this goes from the origin to that
            // corner. Saving and restoring keeps the shift from the letters that follow.
            cairo_translate(context, drawn.x + glyph.extents.x_bearing, drawn.y + glyph.extents.y_bearing);
            glyph.sign->draw(context, scaleOf(*glyph.sign));
            cairo_restore(context);
            continue;
        }
        cairo_glyph_path(context, &drawn, 1);
        if (outline() > 0) {
            cairo_set_source_rgb(context, (outlineColor >> 16) / 255.0, (outlineColor >> 8 & 0xFF) / 255.0,
                                 (outlineColor & 0xFF) / 255.0);
            // A stroke lies half on each side of the path, so it takes twice the width to get the
            // full outline outside.
            cairo_set_line_width(context, outline() * 2);
            cairo_set_line_join(context, CAIRO_LINE_JOIN_ROUND);
            // Keeps the path for the fill, which must come second: it covers the inner half of the
            // stroke.
            cairo_stroke_preserve(context);
        }
        cairo_set_source_rgb(context, 1, 1, 1);
        cairo_fill(context);
    }
    return canvas.webp(Detail::sharp);
}

} // namespace

// Takes the words in a fixed order, first the name and the file, then the settings. It throws a
// SourceError with the place of the line if the file is missing or a set is unknown.
FontStyle::FontStyle(const Line& line) : place(line.place), source(line.text) {
    Words words(line);
    words.next("a font");
    name = words.next("the name of the font");
    file = words.next("the TrueType file");
    if (!exists(file))
        throw SourceError(place, fmt::format("there is no file {}; is its package installed?", file.string()));
    size = words.number("size", 0);
    face = int(words.number("face", 0));
    // Several sets can be given with commas between them. Without the setting it is "latin".
    for (const std::string& set : split(words.setting("characters", "latin"), ',')) {
        const auto found = characterSets.find(set);
        if (found == characterSets.end())
            throw SourceError(place, fmt::format("there is no set of characters \"{}\"", set));
        for (const Range range : found->second) {
            for (char32_t character = range.first; character <= range.last; ++character)
                characters.push_back(character);
        }
    }
    // Either a width alone, as "2", with black as its colour, or a width and a colour, as
    // "2,#ff0000". Without a comma, substr takes the whole text as the width.
    if (const auto outline = words.setting("outline")) {
        const size_t comma = outline->find(',');
        outlineWidth = toNumber(outline->substr(0, comma), place);
        outlineColor = toColor(comma == std::string::npos ? "#000000" : outline->substr(comma + 1), place);
    }
    words.end();
    // Comes after the sets, because addSign looks whether they already have its letter.
    for (const Line& sign : line.children)
        addSign(sign);
}

// Reads one line below a font: the letter, the file of the drawing and the picture in it. The
// letter must be a single byte, which leaves out what UTF-8 writes with more.
void FontStyle::addSign(const Line& line) {
    Words words(line);
    if (words.next("a sign") != "sign")
        throw SourceError(line.place, "a font has signs, and nothing else, below it");
    const std::string letter = words.next("the letter that it stands for");
    if (letter.size() != 1)
        throw SourceError(line.place, fmt::format("a sign stands for one plain letter, not for \"{}\"", letter));
    // The path counts from the folder of the file that names it, not from where the program runs.
    const auto drawing = (line.place.file.parent_path() / words.next("a drawing")).lexically_normal();
    const std::string picture = words.next("the picture in it");
    words.end();
    if (!exists(drawing))
        throw SourceError(line.place, fmt::format("there is no file {}", drawing.string()));
    for (Picture& drawn : readPictures(drawing)) {
        if (drawn.name == picture)
            signs.emplace(letter[0], std::move(drawn));
    }
    if (!signs.contains(letter[0]))
        throw SourceError(line.place, fmt::format("{} has no picture \"{}\"", drawing.string(), picture));
    // Without this, a sign for a letter outside the sets would never be measured or drawn.
    if (std::ranges::find(characters, letter[0]) == characters.end())
        characters.push_back(letter[0]);
}

// The text of the line holds the settings. The font file and the drawings can change while that
// text stays the same, so the time of the one and the contents of the others are added.
std::string FontStyle::recipe(double scale) const {
    const auto written = last_write_time(file).time_since_epoch().count();
    std::string recipe = fmt::format("{} at {}, file of {}", source, scale, written);
    for (const auto& [letter, sign] : signs)
        recipe += fmt::format("\n{} is {}", unsigned(letter), sign.svg);
    return recipe;
}

std::set<char32_t> charactersOf(const FontStyle& style) {
    // Which characters exist doesn't depend on the size, so any scale would do.
    return Letters(style, 1).characters();
}

// Cuts the font down to the characters of the style. A character that the font lacks does no harm
// in the set, as the subset simply goes without it.
std::string vectorFont(const FontStyle& style) {
    const auto file = owned(hb_blob_create_from_file(style.file.c_str()), hb_blob_destroy);
    const auto face = owned(hb_face_create(file.get(), unsigned(style.face)), hb_face_destroy);
    const auto input = owned(hb_subset_input_create_or_fail(), hb_subset_input_destroy);
    for (const char32_t character : style.characters)
        hb_set_add(hb_subset_input_unicode_set(input.get()), character);
    // The game sets one letter beside the other, from left to right.
    hb_set_t* const left = hb_subset_input_set(input.get(), HB_SUBSET_SETS_DROP_TABLE_TAG);
    // Tables for the baseline, for moving and replacing glyphs, and for vertical text.
    for (const char* table : {"BASE", "GPOS", "GSUB", "VORG", "vhea", "vmtx"})
        hb_set_add(left, hb_tag_from_string(table, -1));
    hb_subset_input_set_flags(input.get(), HB_SUBSET_FLAGS_NO_HINTING);
    // HarfBuzz returns null if it can't make the subset, which is where an unusable font file
    // shows up.
    const auto made = owned(hb_subset_or_fail(face.get(), input.get()), hb_face_destroy);
    if (!made)
        throw SourceError(style.place, fmt::format("{} is no font", style.file.string()));
    const auto bytes = owned(hb_face_reference_blob(made.get()), hb_blob_destroy);
    // Copies the bytes into the string before the blob that holds them is released.
    return {hb_blob_get_data(bytes.get(), nullptr), hb_blob_get_length(bytes.get())};
}

std::string describeFont(const FontStyle& style, double scale) {
    // A new object for each call, since measure() may run only once on each.
    return Letters(style, scale).describe();
}

std::string drawFont(const FontStyle& style, double scale) {
    return Letters(style, scale).draw();
}

} // namespace packer
