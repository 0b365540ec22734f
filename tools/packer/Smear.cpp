#include "packer/Smear.h"

#include "packer/Canvas.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace packer {

namespace {

/// In layout units, the deviation: so far that a reel is hardly lighter between two symbols.
constexpr double blur = 28;

struct Colours {
    double brightness;
    double opacity;
};

/// Up to 1, the colours get brighter, and from there to 2 thinner.
Colours lighter(double step) {
    return {std::lerp(0.4, 1.8, std::min(step, 1.0)), std::lerp(1, 0.2, std::max(step - 1, 0.0))};
}

/// For an SVG filter. The colours are stronger than drawn, since most of them will be mixed with the white of the reel,
/// and the darkest are left out: all outlines together would make everything grey.
std::string matrixOf(double brightness) {
    constexpr double saturation = 2.8;
    constexpr double lightShares[]{0.2126, 0.7152, 0.0722};
    std::string matrix;
    for (int to = 0; to < 3; ++to) {
        for (int from = 0; from < 3; ++from)
            matrix += fmt::format("{:.3f} ", brightness * std::lerp(lightShares[from], to == from, saturation));
        matrix += "0 0 ";
    }
    return matrix + "2.5 2.5 2.5 0 0";
}

Picture draw(const Picture& symbol, const std::string& name, const Colours& colours) {
    const Box box = smearBox(symbol.box);
    const std::string svg = fmt::format(
        R"svg(<svg xmlns="http://www.w3.org/2000/svg" width="{}" height="{}" viewBox="0 0 {} {}" )svg"
        R"svg(preserveAspectRatio="none"><filter id="smear" filterUnits="userSpaceOnUse">)svg"
        R"svg(<feColorMatrix values="{}"/><feGaussianBlur stdDeviation="0 {}"/></filter>)svg"
        R"svg(<g filter="url(#smear)" opacity="{:.3f}"><g transform="translate({} {})">{}</g></g></svg>)svg",
        box.width, box.height, box.width * smearWidth, box.height * smearHeight, matrixOf(colours.brightness), blur,
        colours.opacity, symbol.box.left - box.left * smearWidth, symbol.box.top - box.top * smearHeight, symbol.svg);
    return {symbol.place, name, box, {}, svg};
}

/// How much darker a field of the reel gets by it, on the whole.
double shadeOf(const Picture& smear) {
    constexpr double fieldSize = 92.0 * 78 / (smearWidth * smearHeight);
    const Canvas canvas(int(smear.box.width), int(smear.box.height));
    cairo_set_source_rgb(canvas.context(), 0.93, 0.89, 0.84);
    cairo_paint(canvas.context());
    const double light = canvas.light();
    smear.draw(canvas.context(), 1);
    return (light - canvas.light()) * smear.box.width * smear.box.height / fieldSize;
}

} // namespace

Box smearBox(const Box& symbol) {
    constexpr double reach = 3 * blur;
    const double width = std::ceil(symbol.width / smearWidth);
    const double height = std::ceil((symbol.height + 2 * reach) / smearHeight);
    return {(symbol.left + symbol.width / 2) / smearWidth - width / 2,
            (symbol.top + symbol.height / 2) / smearHeight - height / 2, width, height};
}

Picture smear(const Picture& symbol, const std::string& name) {
    constexpr double shade = 0.21;
    double low = 0, high = 2;
    while (high - low > 0.03) {
        const double middle = (low + high) / 2;
        (shadeOf(draw(symbol, name, lighter(middle))) > shade ? low : high) = middle;
    }
    return draw(symbol, name, lighter(high));
}

} // namespace packer
