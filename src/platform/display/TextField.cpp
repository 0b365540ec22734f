/*
 * Keeps text as a recorded drawing of its letters and replays it each time the field is rendered.
 * Setters drop the recording through change(), and the next render makes it again with the named
 * font.
 */
#include "platform/display/TextField.h"

#include "platform/display/DisplayList.h"

namespace platform {
namespace {

// The share of the spare room that goes before the text: half for center, all for right or bottom,
// otherwise none.
double shareBefore(std::string_view align) {
    if (align == "center")
        return 0.5;
    return align == "right" || align == "bottom" ? 1 : 0;
}

double unscaled(double size, double scale) {
    // A width of 200 at a scale of -2 makes a box of 100. At scale 0 the size is taken as it is,
    // which avoids dividing by zero.
    return scale == 0 ? size : size / std::abs(scale);
}

} // namespace

TextField::TextField(double width, double height, std::string text, std::string fontName, double fontSize,
                     std::uint32_t color)
    : _box{0, 0, width, height}, _text(std::move(text)), _fontName(std::move(fontName)), _style{fontSize, color} {}

void TextField::setHAlign(std::string_view align) {
    change(_style.hAlign, shareBefore(align));
}

void TextField::setVAlign(std::string_view align) {
    change(_style.vAlign, shareBefore(align));
}

double TextField::textHeight() const {
    return BitmapFont::named(_fontName)->heightOf(_text, _box.width, _style.size);
}

void TextField::setWidth(double width) {
    change(_box.width, unscaled(width, scaleX()));
}

void TextField::setHeight(double height) {
    change(_box.height, unscaled(height, scaleY()));
}

void TextField::render(Painter& painter, const DrawState& state) {
    const double scale = DisplayList::contentScale();
    // The exchange has to come first: behind a true !_letters it would be skipped, and the old
    // scale would force a second recording.
    if (std::exchange(_lettersScale, scale) != scale || !_letters)
        _letters = Painter::record([&](Painter& letters, const DrawState& own) {
            BitmapFont::named(_fontName)->draw(_text, _box.width, _box.height, _style, letters, own);
        });
    painter.add(*_letters, state);
    Described::render(painter, state);
}

} // namespace platform
