#include "platform/display/TextField.h"

namespace platform {
namespace {

double shareBefore(std::string_view align) {
    if (align == "center")
        return 0.5;
    return align == "right" || align == "bottom" ? 1 : 0;
}

} // namespace

TextField::TextField(double width, double height, std::string text, std::string fontName, double fontSize,
                     std::uint32_t color)
    : _box{0, 0, width, height}, _text(std::move(text)), _fontName(std::move(fontName)), _fontSize(fontSize),
      _color(color) {}

void TextField::setText(std::string text) {
    _text = std::move(text);
    changed();
}

void TextField::setFontName(std::string name) {
    _fontName = std::move(name);
    changed();
}

void TextField::setFontSize(double size) {
    _fontSize = size;
    changed();
}

void TextField::setColor(std::uint32_t color) {
    _color = color;
    changed();
}

void TextField::setAutoScale(bool isAutoScaled) {
    _isAutoScaled = isAutoScaled;
    changed();
}

void TextField::setSingleLine(bool isSingleLine) {
    _isSingleLine = isSingleLine;
    changed();
}

void TextField::setHAlign(std::string_view align) {
    _hAlign = shareBefore(align);
    changed();
}

void TextField::setVAlign(std::string_view align) {
    _vAlign = shareBefore(align);
    changed();
}

void TextField::setWidth(double width) {
    _box.width = scaleX() == 0 ? width : width / std::abs(scaleX());
    changed();
}

void TextField::setHeight(double height) {
    _box.height = scaleY() == 0 ? height : height / std::abs(scaleY());
    changed();
}

Node* TextField::hitTest(Point point) {
    return isVisible() && isTouchable() && _box.contains(point) ? this : nullptr;
}

Rect TextField::contentBounds(const Matrix& matrix) const {
    return matrix * _box;
}

} // namespace platform
