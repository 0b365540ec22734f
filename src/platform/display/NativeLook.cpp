/*
 * Builds the parts that the native panels are put together from: texts, pressable areas and
 * buttons, in the units of a designed screen. Whoever places them applies scaleFor() to the whole,
 * so sizes in here stay unscaled.
 */
#include "platform/display/NativeLook.h"

#include "platform/display/Rectangle.h"
#include "platform/display/Sprite.h"
#include "platform/display/TouchEvent.h"

#include <algorithm>

namespace platform::native {

double scaleFor(const Stage& stage) {
    constexpr Point designed{853, 640};
    // The smaller ratio wins, so that the design fits both ways: a stage of 1706 by 960 allows 2
    // and 1.5, and gets 1.5.
    return std::min(stage.stageWidth() / designed.x, stage.stageHeight() / designed.y);
}

std::shared_ptr<TextField> makeText(double width, double height, const std::string& text, double size,
                                    std::uint32_t color) {
    return create<TextField>(width, height, text, TextField::builtInFont, size, color);
}

std::shared_ptr<TextField> makeCentredText(double width, double height, const std::string& text, double size,
                                           std::uint32_t color) {
    auto field = makeText(width, height, text, size, color);
    field->setHAlign("center");
    field->setVAlign("center");
    field->setAutoScale(true);
    return field;
}

std::shared_ptr<Container> makePressable(std::function<void()> onPressed) {
    const auto button = create<Sprite>();
    button->setHandCursor(true);
    // The listener holds a plain pointer. A shared one would have the button own a listener that
    // owns the button, and neither would be freed.
    button->addEventListener(TouchEvent::touch, [button = button.get(), onPressed](TouchEvent& event) {
        const Touch* touch = event.touchOn(*button);
        // Whoever slides off the button has thought better of it.
        if (touch && touch->phase == TouchPhase::ended && button->bounds(button->root()).contains(touch->position))
            onPressed();
    });
    return button;
}

std::shared_ptr<Container> makeButton(double width, double height, const std::string& label,
                                      std::function<void()> onPressed) {
    constexpr double textSize = 20, margin = 8;
    auto button = makePressable(std::move(onPressed));
    add(*button, create<Rectangle>(width, height, accentColor), 0, 0);
    // Added after the rectangle, so it lies on top. A button 240 wide leaves its label 224, and a
    // longer one shrinks.
    add(*button, makeCentredText(width - 2 * margin, height, label, textSize, Rectangle::white), margin, 0);
    return button;
}

void add(Container& container, const std::shared_ptr<Node>& node, double x, double y, const char* name) {
    node->setPosition(x, y);
    node->setName(name);
    container.addChild(node);
}

} // namespace platform::native
