#pragma once

#include "platform/display/BitmapFont.h"
#include "platform/display/Container.h"

namespace platform {

/// Text in a box, drawn with a bitmap font. Fonts are known by name; any other name draws with the built-in one.
class TextField : public Described<TextField, Container> {
public:
    static constexpr const char* builtInFont = "Verdana";

    TextField(double width, double height, std::string text, std::string fontName = builtInFont, double fontSize = 12,
              std::uint32_t color = 0);

    const std::string& text() const { return _text; }
    void setText(std::string text) { change(_text, std::move(text)); }
    const std::string& fontName() const { return _fontName; }
    void setFontName(std::string name) { change(_fontName, std::move(name)); }
    double fontSize() const { return _style.size; }
    void setFontSize(double size) { change(_style.size, size); }
    /// As 0xRRGGBB.
    std::uint32_t color() const { return _style.color; }
    void setColor(std::uint32_t color) { change(_style.color, color); }

    /// Whether text that doesn't fit is drawn smaller until it does.
    void setAutoScale(bool isAutoScaled) { change(_style.isAutoScaled, isAutoScaled); }
    /// Whether text that is too wide stays on its line.
    void setSingleLine(bool isSingleLine) { change(_style.isSingleLine, isSingleLine); }
    /// "left", "center" or "right"; any other word is taken as "left".
    void setHAlign(std::string_view align);
    /// "top", "center" or "bottom"; any other word is taken as "top".
    void setVAlign(std::string_view align);

    /// How high the box has to be for the whole text, at its width.
    double textHeight() const;
    /// The size of the box. It leaves the text's own size and the scale as they are.
    void setWidth(double width) override;
    void setHeight(double height) override;

protected:
    /// Its box is all that there is of it.
    Node* findTouched(Point point, Hearer hearer) override { return Node::findTouched(point, hearer); }
    void render(Painter& painter, const DrawState& state) override;
    Rect contentBounds(const Matrix& matrix) const override { return matrix * _box; }

private:
    template <class T>
    void change(T& field, T value) {
        field = std::move(value);
        _letters.reset();
        changed();
    }

    Rect _box;
    std::string _text;
    std::string _fontName;
    TextStyle _style;
    /// The text as it was last set; none when it has to be set again.
    std::optional<Drawing> _letters;
    /// The pixels to a unit that they are sharp at.
    double _lettersScale = 0;
};

} // namespace platform
