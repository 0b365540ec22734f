#include "brisnel/showcase/Showcase.h"

#include "platform/display/Rectangle.h"
#include "platform/display/TextField.h"

using namespace platform;

namespace brisnel {

void Showcase::onCreated() {
    const auto back = create<Rectangle>(600, 384, 0x202040);
    back->setPosition(-300, -192);
    addChild(back);
    double y = -190;
    for (const double size : {8, 10, 12, 16, 24, 40}) {
        const auto text = create<TextField>(500, size * 1.4, "The quick brown fox, AVATAR 1,234.50 € Привет", "Verdana",
                                            size, 0xFFFFFF);
        text->setPosition(-250, y);
        text->setSingleLine(true);
        addChild(text);
        y += size * 1.5;
    }
    const auto text = create<TextField>(
        200, 80, "Text that is too long for its line is broken between its words, and shrinks when it must.", "Verdana",
        14, 0xFFD040);
    text->setPosition(-250, 60);
    text->setHAlign("center");
    text->setAutoScale(true);
    addChild(text);
}

} // namespace brisnel
