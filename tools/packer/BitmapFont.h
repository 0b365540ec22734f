#pragma once

#include "packer/Picture.h"
#include "packer/Sheet.h"

#include <map>
#include <set>

namespace packer {

/// The height of a line for a font size of 1. Capitals stand in its middle, whatever the font.
constexpr double lineHeight = 1.3;

/// How a bitmap font, or a smaller vector font, is made from a TrueType one.
struct FontStyle {
    Place place;
    std::string source;
    std::string name;
    std::filesystem::path file;
    /// Which of the fonts in the file.
    int face = 0;
    /// The size, in layout units, that the letters are drawn for. Smaller texts stay sharp, larger ones blur. A vector
    /// font has none.
    double size = 0;
    std::vector<char32_t> characters;
    /// The line around the letters; none with a width of 0.
    double outlineWidth = 0;
    std::string outlineColor;
    /// What stands in the place of letters.
    std::map<char32_t, Picture> signs;

    /// Reads a line such as: font title /usr/share/fonts/….ttf size=40 characters=latin outline=3,#2A1050
    /// A line below it, such as "sign @ ../signs.svg coin", has a picture of that drawing for a letter.
    explicit FontStyle(const Line& line);

    /// All that the font depends on.
    std::string recipe(double scale) const;

private:
    void addSign(const Line& line);
};

/// What the font can show.
std::set<char32_t> charactersOf(const FontStyle& style);

/// An OpenType font of these characters alone, which the game draws itself.
std::string vectorFont(const FontStyle& style);

/// The bitmap font at a number of pixels a unit: the description that the game reads, and the image of the letters.
std::string describeFont(const FontStyle& style, double scale);
std::string drawFont(const FontStyle& style, double scale);

} // namespace packer
