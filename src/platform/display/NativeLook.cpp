#include "platform/display/NativeLook.h"

namespace platform::native {

double scaleFor(const Stage& stage) {
    constexpr double designHeight = 640;
    return stage.stageHeight() / designHeight;
}

std::shared_ptr<TextField> makeText(double width, double height, const std::string& text, double size,
                                    std::uint32_t color) {
    return create<TextField>(width, height, text, TextField::builtInFont, size, color);
}

void add(Container& container, const std::shared_ptr<Node>& node, double x, double y, const char* name) {
    node->setPosition(x, y);
    node->setName(name);
    container.addChild(node);
}

} // namespace platform::native
