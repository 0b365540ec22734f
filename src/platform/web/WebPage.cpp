#include "platform/web/WebPage.h"

#include <libxml/HTMLparser.h>

#include <algorithm>
#include <memory>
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

/// At a tag that fits nowhere, the parser looks through all elements that are open. A page that was made to take long
/// ends after so many. One that merely closes nothing doesn't come near this.
constexpr int mostLookedAt = 20'000'000;

std::optional<Kind> blockNamed(std::string_view name) {
    const auto isIn = [&](const auto& names) { return std::find(names, std::end(names), name) != std::end(names); };
    if (name == "li")
        return Kind::item;
    if (isIn(headings))
        return Kind::heading;
    return isIn(paragraphs) ? std::optional(Kind::paragraph) : std::nullopt;
}

std::string_view view(const xmlChar* text) {
    return reinterpret_cast<const char*>(text);
}

/// Hears of the page's parts as the parser comes to them. No tree of them is made.
class Reader {
public:
    WebPage read(std::string_view html) {
        htmlSAXHandler& heard = *_parser->sax;
        heard = {};
        heard.startElement = [](void* reader, const xmlChar* name, const xmlChar** attributes) {
            static_cast<Reader*>(reader)->openElement(view(name));
            static_cast<Reader*>(reader)->openLink(view(name), attributes);
        };
        heard.endElement = [](void* reader, const xmlChar* name) {
            static_cast<Reader*>(reader)->closeElement(view(name));
        };
        heard.characters = [](void* reader, const xmlChar* text, int size) {
            static_cast<Reader*>(reader)->add({reinterpret_cast<const char*>(text), static_cast<std::size_t>(size)});
        };
        // Scripts and styles, which would be heard as text otherwise.
        heard.cdataBlock = [](void*, const xmlChar*, int) {};
        heard.error = onFault;
        _parser->userData = this;
        htmlCtxtReadMemory(_parser.get(), html.data(), static_cast<int>(html.size()), nullptr, "UTF-8",
                           HTML_PARSE_RECOVER | HTML_PARSE_NONET | HTML_PARSE_NOWARNING);
        endBlock();
        return std::move(_page);
    }

private:
    static void onFault(void* reader, const char*, ...) {
        auto& self = *static_cast<Reader*>(reader);
        self._lookedAt += self._parser->nameNr;
        if (self._lookedAt > mostLookedAt)
            xmlStopParser(self._parser.get());
    }

    void openElement(std::string_view name) {
        if (name == "br")
            breakLine();
        else if (name == "td" || name == "th")
            add(" ");
        else if (const auto kind = blockNamed(name))
            beginBlock(*kind);
    }

    /// The attributes are names and values in turn.
    void openLink(std::string_view element, const xmlChar** attributes) {
        for (; element == "a" && _block.link.empty() && attributes && *attributes; attributes += 2)
            if (view(attributes[0]) == "href" && attributes[1])
                _block.link = view(attributes[1]);
    }

    void closeElement(std::string_view name) {
        if (blockNamed(name))
            endBlock();
        if (name == "title")
            takeTitle();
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

    std::unique_ptr<htmlParserCtxt, decltype(&htmlFreeParserCtxt)> _parser{htmlNewParserCtxt(), &htmlFreeParserCtxt};
    WebPage _page;
    WebPage::Block _block;
    int _lookedAt = 0;
};

} // namespace

WebPage WebPage::read(std::string_view html) {
    return Reader().read(html);
}

} // namespace platform
