#include "platform/display/BitmapFont.h"

#include "platform/core/Find.h"
#include "platform/core/Utf8.h"
#include "platform/display/DisplayList.h"
#include "platform/display/Painter.h"
#include "platform/display/VectorFont.h"
#include "platform/files/Xml.h"
#include "platform/runtime/Error.h"

#include <map>

extern const std::string_view builtInFontDescription;
extern const std::string_view builtInFontImage;

namespace platform {
namespace {

constexpr double smallestSize = 1;

/// Where a letter is drawn once more for the line around it.
constexpr Point allAround[]{{1, 0}, {0.7, 0.7}, {0, 1}, {-0.7, 0.7}, {-1, 0}, {-0.7, -0.7}, {0, -1}, {0.7, -0.7}};

std::map<std::string, std::shared_ptr<BitmapFont>>& fonts() {
    static std::map<std::string, std::shared_ptr<BitmapFont>> known;
    return known;
}

/// Whether a new line can begin beside an ideograph, without a space. None begins with a sign or a small letter that
/// belongs to what is before it, and none ends with an opening bracket.
bool canBegin(char32_t former, char32_t character) {
    constexpr std::u32string_view neverFirst =
        U" !%),.:;?’”…、。，・：；？！）」』〜ー々ぁぃぅぇぉっゃゅょァィゥェォッャュョ";
    constexpr std::u32string_view neverLast = U"(“（「『";
    return (isIdeograph(former) || isIdeograph(character)) && !findIn(neverFirst, character) &&
           !findIn(neverLast, former);
}

/// How far a letter of the device's languages moves the pen, for a size of 1. None if there is no such letter.
std::optional<double> advanceOfOther(char32_t character) {
    const VectorFont* const others = VectorFont::ofDevice();
    return others ? others->advance(character) : std::nullopt;
}

} // namespace

BitmapFont::BitmapFont(std::shared_ptr<Texture> texture, const pugi::xml_node& description)
    : _texture(std::move(texture)), _name(description.child("info").attribute("face").value()) {
    const auto read = [&](const pugi::xml_node& node, const char* name) {
        return node.attribute(name).as_double() / _texture->scale();
    };
    const pugi::xml_node info = description.child("info");
    _size = std::abs(read(info, "size"));
    _outline = read(info, "outline");
    _outlineColor = info.attribute("outlineColor").as_uint();
    _lineHeight = read(description.child("common"), "lineHeight");
    if (_size == 0 || _lineHeight <= 0)
        throw Error("The description of the bitmap font \"" + _name + "\" has no size");

    for (const pugi::xml_node& node : description.child("chars").children("char")) {
        const Rect region{read(node, "x"), read(node, "y"), read(node, "width"), read(node, "height")};
        const Rect box{read(node, "xoffset"), read(node, "yoffset"), region.width, region.height};
        _letters[node.attribute("id").as_uint()] = {Texture(_texture, region).part(), box, read(node, "xadvance"), {}};
    }
    for (const pugi::xml_node& node : description.child("kernings").children("kerning"))
        if (Letter* letter = findIn(_letters, node.attribute("first").as_uint()))
            letter->kernings[node.attribute("second").as_uint()] = read(node, "amount");
}

void BitmapFont::add(const std::shared_ptr<BitmapFont>& font) {
    fonts()[font->name()] = font;
}

std::shared_ptr<BitmapFont> BitmapFont::named(const std::string& name) {
    const auto* font = findIn(fonts(), name);
    return font ? *font : builtIn();
}

const std::shared_ptr<BitmapFont>& BitmapFont::builtIn() {
    static const auto font = create<BitmapFont>(create<Texture>(Bitmap::decode(builtInFontImage), 1),
                                                parseXml(builtInFontDescription).child("font"));
    return font;
}

bool BitmapFont::canWrite(std::string_view text) const {
    return std::ranges::all_of(decodeUtf8(text), [this](char32_t character) {
        return _letters.contains(character) || advanceOfOther(character);
    });
}

double BitmapFont::heightOf(std::string_view text, double width, double size) const {
    const double scale = size / _size;
    return breakLines(decodeUtf8(text), width / scale, LongWord::breaks).size() * _lineHeight * scale;
}

double BitmapFont::sizeIn(double width, double height, std::string_view text, const TextStyle& style) const {
    return arrange(decodeUtf8(text), width, height, style).scale * _size;
}

BitmapFont::Arrangement BitmapFont::arrange(std::u32string_view text, double width, double height,
                                            const TextStyle& style) const {
    const LongWord longWord = style.isAutoScaled ? LongWord::stays : LongWord::breaks;
    const auto arrangeAt = [&](double scale) {
        return Arrangement{scale, breakLines(text, style.isSingleLine ? INFINITY : width / scale, longWord)};
    };
    const auto fits = [&](const Arrangement& made) {
        return made.lines.size() * _lineHeight * made.scale <= height &&
               std::all_of(made.lines.begin(), made.lines.end(),
                           [&](const Line& line) { return line.width * made.scale <= width; });
    };
    Arrangement made = arrangeAt(style.size / _size);
    while (style.isAutoScaled && made.scale * _size > smallestSize && !fits(made))
        made = arrangeAt(made.scale * 0.97);
    return made;
}

void BitmapFont::draw(std::string_view text, double width, double height, const TextStyle& style, Painter& painter,
                      const DrawState& state) const {
    const std::u32string characters = decodeUtf8(text);
    const auto [scale, lines] = arrange(characters, width, height, style);
    // A line that had to shrink keeps its middle.
    const double lost = lines.size() == 1 ? _lineHeight * (style.size / _size - scale) : 0;
    double top = (height - lines.size() * _lineHeight * scale) * style.vAlign + lost * (0.5 - style.vAlign);
    for (const Line& line : lines) {
        double pen = (width - line.width * scale) * style.hAlign;
        char32_t former = 0;
        for (const char32_t character : line.text) {
            pen += advance(std::exchange(former, character), character) * scale;
            const Placed letter = placed(character, scale);
            if (!letter.texture)
                continue;
            const auto add = [&](const Point& aside, std::uint32_t color) {
                const double left = pen + letter.box.x + aside.x * _outline * scale;
                const double above = top + letter.box.y + aside.y * _outline * scale;
                painter.addQuad(letter.texture, letter.part, {left, above, letter.box.width, letter.box.height}, color,
                                state);
            };
            if (_outline > 0 && !_letters.contains(character))
                for (const Point& side : allAround)
                    add(side, _outlineColor);
            add({}, style.color);
        }
        top += _lineHeight * scale;
    }
}

BitmapFont::Placed BitmapFont::placed(char32_t character, double scale) const {
    if (const Letter* own = findIn(_letters, character))
        return {own->box.isEmpty() ? nullptr : _texture->root(), own->part,
                Matrix{scale, 0, 0, scale, -own->advance * scale, 0} * own->box};
    const auto advance = advanceOfOther(character);
    if (!advance)
        return {};
    VectorFont& others = *VectorFont::ofDevice();
    const double size = _size * scale;
    const VectorFont::Letter& other = others.letter(character, size * DisplayList::contentScale());
    // Capitals stand in the middle of a line, whatever the font.
    const double baseline = (_lineHeight * scale + others.capitalHeight() * size) / 2;
    return {other.texture, other.part, Matrix{size, 0, 0, size, -*advance * size, baseline} * other.box};
}

double BitmapFont::advance(char32_t former, char32_t character) const {
    const Letter* before = findIn(_letters, former);
    if (const Letter* letter = findIn(_letters, character))
        return letter->advance + (before ? valueIn(before->kernings, character) : 0);
    return advanceOfOther(character).value_or(0) * _size;
}

double BitmapFont::widthOf(std::u32string_view line) const {
    double width = 0;
    char32_t former = 0;
    for (const char32_t character : line)
        width += advance(std::exchange(former, character), character);
    return width;
}

std::vector<BitmapFont::Line> BitmapFont::breakLines(std::u32string_view text, double width, LongWord longWord) const {
    std::vector<Line> lines;
    const auto add = [&](std::u32string_view line) {
        line = line.substr(0, line.find_last_not_of(U' ') + 1);
        lines.push_back({line, widthOf(line)});
    };
    // The start of the line, the last place since then where another one could start, and how far the line has come.
    std::size_t begin = 0;
    std::size_t chance = 0;
    double pen = 0;
    for (std::size_t index = 0; index < text.size(); ++index) {
        if (text[index] == U'\n') {
            add(text.substr(begin, index - begin));
            begin = chance = index + 1;
            pen = 0;
            continue;
        }
        if (index > begin && (text[index - 1] == U' ' || canBegin(text[index - 1], text[index])))
            chance = index;
        pen += advance(index > begin ? text[index - 1] : 0, text[index]);
        if (pen <= width || text[index] == U' ')
            continue;
        if (chance == begin && longWord == LongWord::breaks)
            chance = index;
        if (chance == begin)
            continue;
        add(text.substr(begin, chance - begin));
        begin = chance;
        pen = widthOf(text.substr(begin, index + 1 - begin));
    }
    add(text.substr(begin));
    return lines;
}

} // namespace platform
