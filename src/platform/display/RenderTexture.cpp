#include "platform/display/RenderTexture.h"

#include "platform/display/Node.h"
#include "platform/display/Renderer.h"

namespace platform {
namespace {

int pixels(double units, double scale) {
    return std::max(1, static_cast<int>(std::ceil(units * scale)));
}

} // namespace

RenderTexture::RenderTexture(double width, double height, double scale)
    : Described(create<TextureRoot>(pixels(width, scale), pixels(height, scale)), scale) {}

void RenderTexture::draw(Node& node) {
    draw([&](Painter& painter, const DrawState& state) { node.draw(painter, state); });
}

void RenderTexture::draw(const std::function<void(Painter&, const DrawState&)>& drawContent) {
    // A new one each time: nodes don't know what has changed since the last drawing, only since the last picture.
    Painter painter;
    painter.begin();
    drawContent(painter, {{scale(), 0, 0, scale(), 0, 0}, 1, "normal"});
    if (Renderer* renderer = Renderer::current())
        renderer->drawTo(*root(), painter.drawing());
    Painter::drawAnewNextTime();
}

} // namespace platform
