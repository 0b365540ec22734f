/*
 * Loads a web page, reduces it to blocks of text and shows them under a header with title and
 * address. loadURL() starts the transport, whose signals lead either to show() with the page or to
 * say() with a message, which is shown as a page of one block. Both end in layOut(), which builds
 * everything anew from _contents and _viewport. Scrolling then only moves _text and the scroll
 * bar: onFrame() takes the way from the momentum, and scrollTo() keeps it within bounds.
 */
#include "platform/web/NativeWebView.h"

#include "platform/core/Log.h"
#include "platform/display/NativeLook.h"
#include "platform/runtime/Translation.h"

#include <algorithm>
#include <cctype>

namespace platform {

using namespace native;

namespace {

/// In bytes. No page that someone would read here comes near it.
constexpr double largestPage = 512 * 1024;

// Sizes here are in units of the layout, which layOut() scales to pixels.
constexpr double headerHeight = 60;
constexpr double pageMargin = 24;
constexpr double scrollBarWidth = 6;

struct BlockStyle {
    double size;
    double spaceAbove;
    double indent;
};

BlockStyle styleOf(WebPage::Block::Kind kind) {
    switch (kind) {
    case WebPage::Block::Kind::heading:
        return {26, 22, 0};
    case WebPage::Block::Kind::item:
        return {18, 8, 24};
    default:
        return {18, 14, 0};
    }
}

std::string inSmallLetters(std::string text) {
    // Taken as unsigned, because std::tolower is undefined for negative values, which a plain char
    // may have.
    std::ranges::transform(text, text.begin(), [](unsigned char letter) { return std::tolower(letter); });
    return text;
}

bool isText(const HttpFields& headers) {
    // Holds too when no content type is given. Only a type that is named and isn't text, such as
    // "image/png", rules a page out.
    return std::ranges::all_of(headers, [](const auto& header) {
        const auto& [name, value] = header;
        return inSmallLetters(name) != "content-type" || value.starts_with("text/") ||
               value.starts_with("application/xhtml");
    });
}

} // namespace

void NativeWebView::onCreated() {
    // Below the alerts.
    _stage.addChildAt(sharedFrom(this), 0);
    _stage.addEventListener(FrameEvent::enterFrame, bound<&NativeWebView::onFrame>(this));
    _stage.touchInput().pressed.add(bound<&NativeWebView::onPressed>(this));
    _momentum->follow(*_pan);
    _transport->responded.add(bound<&NativeWebView::onResponded>(this));
    _transport->progressed.add(bound<&NativeWebView::onProgressed>(this));
    _transport->completed.add(bound<&NativeWebView::onCompleted>(this));
    _transport->failed.add(bound<&NativeWebView::onFailed>(this));
    setName("webView");
    layOut();
}

void NativeWebView::dispose() {
    _transport->close();
    removeFromParent();
    Sprite::dispose();
}

void NativeWebView::setViewport(const Rect& viewport) {
    _viewport = viewport;
    layOut();
}

void NativeWebView::setFocused(bool isFocused) {
    // Only a change raises an event; a second press inside the view is silent.
    if (std::exchange(_isFocused, isFocused) != isFocused)
        dispatchEvent(Event(isFocused ? focusIn : focusOut));
}

// Loading

void NativeWebView::loadURL(const std::string& url) {
    // Kept even if the address is refused, since the header shows it above the message.
    _url = url;
    if (!isWebAddress(url))
        return say(translated("This address can’t be opened here."));
    // Must come before start(), as say() closes the transport.
    say(translated("Loading…"));
    _transport->start({url});
}

void NativeWebView::onResponded(int, const HttpFields& headers) {
    if (!isText(headers))
        say(translated("This page can’t be shown here."));
}

void NativeWebView::onProgressed(double loaded, double total) {
    // Stops at the announced size if there is one, or else as soon as too much has arrived.
    if (std::max(loaded, total) > largestPage)
        say(translated("This page is too long to be shown here."));
}

void NativeWebView::onCompleted() {
    WebPage page = WebPage::read(_transport->takeBody());
    if (page.blocks.empty())
        say(translated("There is nothing to read on this page."));
    else
        show(std::move(page));
}

void NativeWebView::onFailed(const std::string& reason) {
    logWarn("A web page can't be loaded: {}", reason);
    say(translated("This page can’t be opened right now. Please try again later."));
}

void NativeWebView::say(const std::string& message) {
    _transport->close();
    show({.title = {}, .blocks = {{.text = message}}});
}

void NativeWebView::show(WebPage page) {
    _contents = std::move(page);
    // Otherwise a glide begun on the last page would carry on into this one.
    _momentum->reset();
    _top = 0;
    layOut();
}

// Drawing

void NativeWebView::layOut() {
    // The viewport is in pixels: 800 of them at a scale of 2 make a width of 400 here.
    const double scale = scaleFor(_stage);
    const double width = _viewport.width / scale;
    const double height = _viewport.height / scale;
    _pageHeight = std::max(0.0, height - headerHeight);
    setPosition(_viewport.x, _viewport.y);
    setScaleX(scale);
    setScaleY(scale);
    setClipRect(Rect{0, 0, width, height});

    // _page and _text are kept and added again; header, text fields and scroll bar are made anew
    // each time.
    removeChildren();
    add(*this, _page, 0, headerHeight);
    addHeader(width);
    _page->removeChildren();
    _page->setClipRect(Rect{0, 0, width, _pageHeight});
    add(*_page, create<Rectangle>(width, _pageHeight), 0, 0);
    // The order counts: addText() measures _textHeight, addScrollBar() needs it for the length of
    // the bar, and scrollTo() needs both. Scrolling to _top again keeps the place after a resize,
    // as far as the new height allows.
    addText(width);
    addScrollBar(width);
    scrollTo(_top);
}

void NativeWebView::addHeader(double width) {
    add(*this, create<Rectangle>(width, headerHeight, panelColor), 0, 0);
    const auto addLine = [&](const std::string& text, double size, std::uint32_t color, double top, const char* name) {
        const auto line = makeText(width - 2 * pageMargin, size, text, size, color);
        line->setSingleLine(true);
        add(*this, line, pageMargin, top, name);
    };
    // Without a title the address moves up from 36 to 22, into the space that the title leaves.
    addLine(_url, 14, faintColor, _contents.title.empty() ? 22 : 36, "webViewAddress");
    addLine(_contents.title, 20, textColor, 8, "webViewTitle");
}

void NativeWebView::addText(double width) {
    _text->removeChildren();
    _textHeight = 0;
    for (const auto& [kind, text, link] : _contents.blocks) {
        const BlockStyle style = styleOf(kind);
        // _textHeight is the running bottom of the text. A heading 30 high at the start lies at 22
        // and ends at 52; a paragraph after it lies at 66.
        _textHeight += style.spaceAbove;
        // At least 1 wide, even if the viewport is narrower than margins and indent. The height is
        // set afterwards, since it depends on how the lines wrap.
        const auto field = makeText(std::max(1.0, width - 2 * pageMargin - style.indent), 0, text, style.size,
                                    link.empty() ? textColor : accentColor);
        field->setHeight(field->textHeight());
        if (kind == WebPage::Block::Kind::item)
            add(*_text, makeText(style.indent, field->height(), "•", style.size, accentColor), pageMargin, _textHeight);
        std::shared_ptr<Node> block = field;
        if (!link.empty()) {
            // The link is copied, because loading replaces _contents, where the original lies.
            const auto pressable = makePressable([this, link] { loadURL(followLink(_url, link)); });
            pressable->addChild(field);
            block = pressable;
        }
        add(*_text, block, pageMargin + style.indent, _textHeight, link.empty() ? "" : "webViewLink");
        _textHeight += field->height();
    }
    _textHeight += pageMargin;
    add(*_page, _text, 0, 0, "webViewText");
}

void NativeWebView::addScrollBar(double width) {
    // The bar is to the page as the page is to the text: a page of 300 with a text of 900 gives
    // 100. The margin added in addText() keeps the divisor above 0.
    const double length = _pageHeight * _pageHeight / _textHeight;
    _scrollBar = create<Rectangle>(scrollBarWidth, length, faintColor);
    _scrollBar->setAlpha(0.5);
    _scrollBar->setVisible(_textHeight > _pageHeight);
    add(*_page, _scrollBar, width - 2 * scrollBarWidth, 0);
}

// Scrolling

void NativeWebView::onFrame(FrameEvent& event) {
    // The momentum counts in pixels, while _top is in units of the layout.
    if (const double way = _momentum->update(event.passedTime() * 1000); way != 0)
        scrollTo(_top + way / scaleFor(_stage));
}

void NativeWebView::scrollTo(double top) {
    // 0 is the top of the text, and further down is negative: -600 at most for a text of 900 on a
    // page of 300. A text shorter than the page stays at 0.
    _top = std::clamp(top, std::min(0.0, _pageHeight - _textHeight), 0.0);
    // Letters are sharp on whole pixels only, and a glide comes to its end.
    const double scale = scaleFor(_stage);
    // Only the shown place is rounded. _top keeps its fraction, so that slow steps of less than a
    // pixel add up.
    _text->setY(std::round(_top * scale) / scale);
    // With the text at -600 of 900 the bar lies at 200, and its length of 100 takes it just to the
    // end of the page.
    _scrollBar->setY(-_text->y() * _pageHeight / _textHeight);
    // A long page is mostly out of sight.
    for (const auto& block : _text->children()) {
        const double blockTop = _text->y() + block->y();
        block->setVisible(blockTop < _pageHeight && blockTop + block->height() > 0);
    }
}

} // namespace platform
