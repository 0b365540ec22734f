#pragma once

#include "platform/display/Painter.h"

#include <string>
#include <string_view>
#include <unordered_map>

namespace pugi {
class xml_node;
}

namespace platform {

/// How a text is set into a box.
struct TextStyle {
    double size = 12;
    /// As 0xRRGGBB.
    std::uint32_t color = 0;
    /// Whether text that doesn't fit is drawn smaller until it does.
    bool isAutoScaled = false;
    /// Whether text that is too wide stays on its line.
    bool isSingleLine = false;
    /// The share of the free room that is left of each line, and above the text.
    double hAlign = 0;
    double vAlign = 0;
};

/// Letters as regions of a texture. Japanese and Chinese have too many for that: what a font lacks comes from the
/// vector font of the device's languages.
class BitmapFont : public Described<BitmapFont, Object> {
public:
    /// Reads the description: an element "font" with "info", "common", "chars" and "kernings", measured in pixels of
    /// the texture.
    BitmapFont(std::shared_ptr<Texture> texture, const pugi::xml_node& description);

    /// The name that text fields know the font by.
    const std::string& name() const { return _name; }
    /// The size that the letters were drawn for, in units.
    double size() const { return _size; }
    double lineHeight() const { return _lineHeight; }

    /// Makes a font known to all text fields, in place of one of the same name.
    static void add(const std::shared_ptr<BitmapFont>& font);
    /// The font of that name, or the built-in one.
    static std::shared_ptr<BitmapFont> named(const std::string& name);
    static const std::shared_ptr<BitmapFont>& builtIn();

    /// Whether it has every letter of a text (UTF-8).
    bool canWrite(std::string_view text) const;
    /// How high a text is, when it is broken into lines of that width.
    double heightOf(std::string_view text, double width, double size) const;
    /// The size that a text is drawn in to fit into a box.
    double sizeIn(double width, double height, std::string_view text, const TextStyle& style) const;
    /// Draws a text in a box at the origin.
    void draw(std::string_view text, double width, double height, const TextStyle& style, Painter& painter,
              const DrawState& state) const;

private:
    struct Letter {
        /// In the texture's root, and where the pen is.
        Rect part;
        Rect box;
        double advance;
        std::unordered_map<char32_t, double> kernings;
    };
    struct Line {
        std::u32string_view text;
        double width;
    };
    /// Parts of a text, and how much larger than in the texture they are.
    struct Arrangement {
        double scale;
        std::vector<Line> lines;
    };
    enum class LongWord { stays, breaks };

    /// A letter of this font, or else of the vector font, in units from the pen behind it and the top of the line.
    struct Placed {
        std::shared_ptr<TextureRoot> texture;
        Rect part;
        Rect box;
    };
    Placed placed(char32_t character, double scale) const;
    /// How far a character moves the pen when it stands after another one.
    double advance(char32_t former, char32_t character) const;
    double widthOf(std::u32string_view line) const;
    Arrangement arrange(std::u32string_view text, double width, double height, const TextStyle& style) const;
    std::vector<Line> breakLines(std::u32string_view text, double width, LongWord longWord) const;

    std::shared_ptr<Texture> _texture;
    std::string _name;
    double _size;
    double _lineHeight;
    /// The line around the letters. Those of the vector font come without it.
    double _outline;
    std::uint32_t _outlineColor;
    std::unordered_map<char32_t, Letter> _letters;
};

} // namespace platform
