#pragma once

#include "platform/display/Container.h"

namespace platform {

/// Text in a box, drawn with a bitmap font. Fonts are known by name; any other name draws with the built-in one.
class TextField : public Described<TextField, Container> {
public:
    static constexpr const char* builtInFont = "Verdana";

    TextField(double width, double height, std::string text, std::string fontName = builtInFont, double fontSize = 12,
              std::uint32_t color = 0);

    const std::string& text() const { return _text; }
    void setText(std::string text);
    const std::string& fontName() const { return _fontName; }
    void setFontName(std::string name);
    double fontSize() const { return _fontSize; }
    void setFontSize(double size);
    /// As 0xRRGGBB.
    std::uint32_t color() const { return _color; }
    void setColor(std::uint32_t color);

    /// Whether text that doesn't fit is drawn smaller until it does.
    bool isAutoScaled() const { return _isAutoScaled; }
    void setAutoScale(bool isAutoScaled);
    /// Whether text that is too wide stays on its line.
    bool isSingleLine() const { return _isSingleLine; }
    void setSingleLine(bool isSingleLine);

    /// "left", "center" or "right"; any other word is taken as "left".
    void setHAlign(std::string_view align);
    /// "top", "center" or "bottom"; any other word is taken as "top".
    void setVAlign(std::string_view align);

    /// The size of the box. It leaves the text's own size and the scale as they are.
    void setWidth(double width) override;
    void setHeight(double height) override;

    Node* hitTest(Point point) override;

protected:
    Rect contentBounds(const Matrix& matrix) const override;

private:
    Rect _box;
    std::string _text;
    std::string _fontName;
    double _fontSize;
    std::uint32_t _color;
    bool _isAutoScaled = false;
    bool _isSingleLine = false;
    /// The share of the free space that is left of the text, and above it.
    double _hAlign = 0;
    double _vAlign = 0;
};

} // namespace platform
