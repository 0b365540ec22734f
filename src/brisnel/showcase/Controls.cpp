/*
 * Builds the simple labels, backgrounds and buttons of the showcase. They all go through the inner
 * makeLabel, which puts a text over a given node and centres both on the origin. The callers
 * differ in that node: a coloured rectangle for labels and backgrounds, a texture for buttons.
 */
#include "brisnel/showcase/Controls.h"

#include "platform/display/Image.h"
#include "platform/display/Rectangle.h"
#include "platform/display/TextField.h"
#include "sorbel/assets/AssetManager.h"
#include "sorbel/display/element/VitrelDisplayElementContainer.h"

using namespace platform;
using namespace sorbel;

namespace brisnel {

namespace {

/// A text in the middle of what is behind it.
std::shared_ptr<IDisplayElementContainer> makeLabel(const std::shared_ptr<Node>& back, std::string text) {
    constexpr std::uint32_t white = 0xFFFFFF;
    const double width = back->width();
    const double height = back->height();
    const auto field = create<TextField>(width, height, std::move(text), TextField::builtInFont, 12, white);
    field->setHAlign("center");
    field->setVAlign("center");
    const auto label = create<Sprite>();
    // The back is added first, so the text is drawn over it.
    for (const std::shared_ptr<Node>& part : {back, std::shared_ptr<Node>(field)}) {
        // Moves the top left corner so that the origin is in the middle: a back of 108 by 36 goes
        // to -54, -18.
        part->setPosition(-width / 2, -height / 2);
        label->addChild(part);
    }
    return create<VitrelDisplayElementContainer>(label);
}

} // namespace

std::shared_ptr<IDisplayElementContainer> makeLabel(std::string text, double width, double height,
                                                    std::uint32_t color) {
    return makeLabel(create<Rectangle>(width, height, color), std::move(text));
}

std::shared_ptr<IDisplayElement> makeBackground(std::uint32_t color) {
    // Being centred, it reaches from -600 to 600 across and from -400 to 400 down.
    return makeLabel("", 1200, 800, color);
}

std::shared_ptr<UIButton> makeButton(const std::string& text, Point place, EventType event,
                                     std::shared_ptr<Record> data) {
    const auto face = create<Image>(AssetManager::current()->texture("wideBlueUp", "ui"));
    // The size must be set before makeLabel, which reads it to size the text and to centre both.
    face->setWidth(108);
    face->setHeight(36);
    const auto label = makeLabel(face, text);
    label->setName(text);
    label->setX(place.x);
    label->setY(place.y);
    auto button = create<UIButton>(label);
    button->setClickEvent(event, std::move(data));
    return button;
}

} // namespace brisnel
