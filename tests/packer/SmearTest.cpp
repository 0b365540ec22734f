/*
 * Compares how much light smeared symbols take from a pale ground, which has to be about the same
 * whatever their shape and colour. Each is drawn sharp, smeared and measured, and the largest
 * shade has to stay below 1.4 times the least.
 */
#include "packer/Smear.h"

#include "packer/Canvas.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace packer;

namespace {

Picture symbol(const std::string& drawing) {
    const std::string svg = R"(<svg xmlns="http://www.w3.org/2000/svg" width="76" height="76">)" + drawing + "</svg>";
    return {{}, "symbol", {-38, -38, 76, 76}, {}, svg};
}

/// What the picture takes of the light of something pale, stretched as far as the game does.
double shadeOf(const Picture& picture, double stretch) {
    const Canvas canvas(int(picture.box.width), int(picture.box.height));
    cairo_set_source_rgb(canvas.context(), 0.95, 0.9, 0.85);
    cairo_paint(canvas.context());
    const double light = canvas.light();
    picture.draw(canvas.context(), 1);
    // Weighing with the area of the box makes pictures of different sizes comparable.
    return (light - canvas.light()) * picture.box.width * picture.box.height * stretch;
}

} // namespace

TEST(Smear, TakesAboutTheSameLightWhateverTheSymbolIs) {
    double least = 1e9, most = 0;
    for (const char* drawing :
         {R"(<circle cx="38" cy="38" r="34" fill="#5A1F8A"/>)", R"(<circle cx="38" cy="38" r="32" fill="#E8375A"/>)",
          R"(<ellipse cx="38" cy="38" rx="36" ry="28" fill="#FFD52E"/>)"}) {
        const Picture sharp = symbol(drawing);
        const double shade = shadeOf(smear(sharp, "smear"), smearWidth * smearHeight);
        // A symbol that draws nothing would take no light, and its smear would tell nothing.
        EXPECT_GT(shadeOf(sharp, 1), 300);
        least = std::min(least, shade);
        most = std::max(most, shade);
    }
    EXPECT_LT(most, 1.4 * least);
}
