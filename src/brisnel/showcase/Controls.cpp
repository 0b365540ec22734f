#include "brisnel/showcase/Controls.h"

#include "platform/display/Rectangle.h"
#include "platform/display/TextField.h"
#include "sorbel/display/element/VitrelDisplayElementContainer.h"

using namespace platform;
using namespace sorbel;

namespace brisnel {

std::shared_ptr<IDisplayElementContainer> makeLabel(std::string text, double width, double height,
                                                    std::uint32_t color) {
    constexpr std::uint32_t white = 0xFFFFFF;
    const auto box = create<Rectangle>(width, height, color);
    const auto field = create<TextField>(width, height, std::move(text), TextField::builtInFont, 12, white);
    field->setHAlign("center");
    field->setVAlign("center");
    const auto label = create<Sprite>();
    for (const std::shared_ptr<Node>& part : std::initializer_list<std::shared_ptr<Node>>{box, field}) {
        part->setPosition(-width / 2, -height / 2);
        label->addChild(part);
    }
    return create<VitrelDisplayElementContainer>(label);
}

std::shared_ptr<IDisplayElement> makeBackground(std::uint32_t color) {
    return makeLabel("", 1200, 800, color);
}

std::shared_ptr<UIButton> makeButton(const std::string& text, Point place, EventType event,
                                     std::shared_ptr<Record> data) {
    constexpr std::uint32_t blue = 0x2F6FA8;
    const auto label = makeLabel(text, 104, 26, blue);
    label->setName(text);
    label->setX(place.x);
    label->setY(place.y);
    auto button = create<UIButton>(label);
    button->setClickEvent(event, std::move(data));
    return button;
}

} // namespace brisnel
