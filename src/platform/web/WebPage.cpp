#include "platform/web/WebPage.h"

#include <unicode/utf8.h>

#include <algorithm>
#include <charconv>
#include <optional>

namespace platform {
namespace {

using Kind = WebPage::Block::Kind;

/// The elements that stand on lines of their own. All others are parts of a line.
constexpr std::string_view headings[] = {"h1", "h2", "h3", "h4", "h5", "h6"};
constexpr std::string_view paragraphs[] = {
    "address", "article", "aside", "blockquote", "body", "center", "dd",  "div",     "dl",    "dt",    "footer", "form",
    "header",  "hr",      "main",  "nav",        "ol",   "p",      "pre", "section", "table", "title", "tr",     "ul",
};

constexpr std::pair<std::string_view, char32_t> entities[] = {
    {"amp", U'&'},   {"lt", U'<'},    {"gt", U'>'},    {"quot", U'"'},   {"apos", U'\''}, {"euro", U'€'},
    {"ndash", U'–'}, {"mdash", U'—'}, {"lsquo", U'‘'}, {"rsquo", U'’'},  {"sbquo", U'‚'}, {"ldquo", U'“'},
    {"rdquo", U'”'}, {"bdquo", U'„'}, {"bull", U'•'},  {"hellip", U'…'}, {"trade", U'™'},
};

/// Those of the characters from U+00A0 to U+00FF.
constexpr char32_t firstLatin = 0xA0;
constexpr std::string_view latinEntities[] = {
    "nbsp",   "iexcl",  "cent",   "pound",  "curren", "yen",    "brvbar", "sect",   "uml",    "copy",   "ordf",
    "laquo",  "not",    "shy",    "reg",    "macr",   "deg",    "plusmn", "sup2",   "sup3",   "acute",  "micro",
    "para",   "middot", "cedil",  "sup1",   "ordm",   "raquo",  "frac14", "frac12", "frac34", "iquest", "Agrave",
    "Aacute", "Acirc",  "Atilde", "Auml",   "Aring",  "AElig",  "Ccedil", "Egrave", "Eacute", "Ecirc",  "Euml",
    "Igrave", "Iacute", "Icirc",  "Iuml",   "ETH",    "Ntilde", "Ograve", "Oacute", "Ocirc",  "Otilde", "Ouml",
    "times",  "Oslash", "Ugrave", "Uacute", "Ucirc",  "Uuml",   "Yacute", "THORN",  "szlig",  "agrave", "aacute",
    "acirc",  "atilde", "auml",   "aring",  "aelig",  "ccedil", "egrave", "eacute", "ecirc",  "euml",   "igrave",
    "iacute", "icirc",  "iuml",   "eth",    "ntilde", "ograve", "oacute", "ocirc",  "otilde", "ouml",   "divide",
    "oslash", "ugrave", "uacute", "ucirc",  "uuml",   "yacute", "thorn",  "yuml",
};
static_assert(std::size(latinEntities) == 0x100 - firstLatin);

std::optional<Kind> blockNamed(std::string_view name) {
    const auto isIn = [&](const auto& names) { return std::find(names, std::end(names), name) != std::end(names); };
    if (name == "li")
        return Kind::item;
    if (isIn(headings))
        return Kind::heading;
    return isIn(paragraphs) ? std::optional(Kind::paragraph) : std::nullopt;
}

/// The character of "#8364" or "#x20AC".
char32_t numbered(std::string_view number) {
    const bool isHex = number.starts_with("#x") || number.starts_with("#X");
    number.remove_prefix(isHex ? 2 : 1);
    std::uint32_t code = 0;
    const auto [end, error] = std::from_chars(number.begin(), number.end(), code, isHex ? 16 : 10);
    const bool isCharacter = error == std::errc() && end == number.end() && code != 0 && U_IS_UNICODE_CHAR(code);
    return isCharacter ? code : U'\uFFFD';
}

std::optional<char32_t> entityNamed(std::string_view name) {
    if (name.starts_with('#'))
        return numbered(name);
    if (const auto* latin = std::find(latinEntities, std::end(latinEntities), name); latin != std::end(latinEntities))
        return firstLatin + (latin - latinEntities);
    for (const auto& [known, character] : entities)
        if (known == name)
            return character;
    return std::nullopt;
}

bool isLetter(char character) {
    return (character >= 'a' && character <= 'z') || (character >= 'A' && character <= 'Z');
}

/// The start of the text as long as it is a name, in small letters.
std::string nameAt(std::string_view text) {
    std::string name;
    for (const char character : text) {
        if (!isLetter(character) && (character < '0' || character > '9'))
            break;
        name += isLetter(character) ? static_cast<char>(character | 0x20) : character;
    }
    return name;
}

/// Goes through the page once, from the front, so that no nesting is too deep and no page takes long.
class Reader {
public:
    explicit Reader(std::string_view html) : _rest(html) {}

    WebPage read() {
        while (!_rest.empty())
            isAtTag() ? readTag() : readText();
        endBlock();
        return std::move(_page);
    }

private:
    bool isAtTag() const {
        return _rest[0] == '<' && _rest.size() > 1 &&
               (isLetter(_rest[1]) || _rest[1] == '/' || _rest[1] == '!' || _rest[1] == '?');
    }

    std::string_view take(std::size_t size) {
        const std::string_view taken = _rest.substr(0, size);
        _rest.remove_prefix(taken.size());
        return taken;
    }

    void readTag() {
        if (_rest.starts_with("<!--")) {
            take(_rest.find("-->"));
            take(3);
            return;
        }
        const std::string_view tag = take(tagLength());
        const bool isClosing = tag[1] == '/';
        const std::string name = nameAt(tag.substr(isClosing ? 2 : 1));
        isClosing ? closeElement(name) : openElement(name);
    }

    void openElement(const std::string& name) {
        if (name == "script" || name == "style")
            skipTo(name);
        else if (name == "br")
            breakLine();
        else if (name == "td" || name == "th")
            add(" ");
        else if (const auto kind = blockNamed(name))
            beginBlock(*kind);
    }

    void closeElement(const std::string& name) {
        if (blockNamed(name))
            endBlock();
        if (name == "title")
            takeTitle();
    }

    /// A quoted value can hold what would end the tag.
    std::size_t tagLength() const {
        char quote = 0;
        for (std::size_t index = 1; index < _rest.size(); ++index) {
            const char character = _rest[index];
            if (quote)
                quote = character == quote ? 0 : quote;
            else if (character == '>')
                return index + 1;
            else if (character == '"' || character == '\'')
                quote = character;
        }
        return _rest.size();
    }

    /// To the closing tag, whatever else looks like one.
    void skipTo(const std::string& name) {
        for (take(_rest.find("</")); !_rest.empty() && nameAt(_rest.substr(2)) != name; take(_rest.find("</")))
            take(2);
    }

    void readText() {
        // The first character may be a "<" that begins no tag.
        std::string_view text = take(_rest.find('<', 1));
        while (!text.empty()) {
            const std::size_t entity = std::min(text.find('&'), text.size());
            add(text.substr(0, entity));
            text.remove_prefix(entity);
            if (!text.empty())
                text.remove_prefix(addEntity(text));
        }
    }

    /// How much of the text it was.
    std::size_t addEntity(std::string_view text) {
        constexpr std::size_t longest = 12;
        const std::size_t end = text.substr(0, longest).find(';');
        const auto character = end == std::string_view::npos ? std::nullopt : entityNamed(text.substr(1, end - 1));
        if (!character) {
            add("&");
            return 1;
        }
        char bytes[U8_MAX_LENGTH];
        std::size_t size = 0;
        U8_APPEND_UNSAFE(bytes, size, *character);
        add({bytes, size});
        return end + 1;
    }

    /// However many blanks there are, one is meant, and none at the start of a line.
    void add(std::string_view text) {
        for (const char character : text) {
            if (static_cast<unsigned char>(character) > ' ')
                _block.text += character;
            else if (!_block.text.empty() && _block.text.back() != ' ' && _block.text.back() != '\n')
                _block.text += ' ';
        }
    }

    /// Two breaks are how old pages begin a paragraph.
    void breakLine() {
        if (_block.text.ends_with(' '))
            _block.text.pop_back();
        if (_block.text.ends_with('\n'))
            endBlock();
        else if (!_block.text.empty())
            _block.text += '\n';
    }

    void beginBlock(Kind kind) {
        if (!_block.text.empty())
            endBlock();
        // A paragraph that begins an item or a heading is a part of that.
        if (kind != Kind::paragraph)
            _block.kind = kind;
    }

    void endBlock() {
        _block.text.erase(_block.text.find_last_not_of(" \n") + 1);
        if (!_block.text.empty())
            _page.blocks.push_back(std::move(_block));
        _block = {};
    }

    void takeTitle() {
        if (_page.title.empty() && !_page.blocks.empty()) {
            _page.title = std::move(_page.blocks.back().text);
            _page.blocks.pop_back();
        }
    }

    std::string_view _rest;
    WebPage _page;
    WebPage::Block _block;
};

} // namespace

WebPage WebPage::read(std::string_view html) {
    return Reader(html).read();
}

} // namespace platform
