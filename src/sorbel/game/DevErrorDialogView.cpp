/*
 * Builds a dialog from filled shapes and one text element, and opens it when an ErrorLogged event
 * arrives. The command hands the event's line to the dialog's constructor; onInitialize then adds
 * the message first and the close button after it, so that the button lies over the panel. A click
 * goes out as the event CLOSE, which the dialog binds to its own close.
 */
#include "sorbel/game/DevErrorDialogView.h"

#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/element/IDisplayElementFactory.h"
#include "sorbel/display/widget/UIButton.h"

namespace sorbel {

namespace {

// Centred on the origin: x runs from -256 to 256 and y from -170 to 170.
constexpr Rect panel{-256, -170, 512, 340};
constexpr std::uint32_t panelColor = 0x4D5052;
constexpr std::uint32_t textColor = 0xFFFFFF;
constexpr std::uint32_t buttonColor = 0x405E79;

IDisplayElementFactory& elements() {
    return DisplayGlobalContext::elementFactory();
}

void place(IDisplayElement& element, double x, double y) {
    element.setX(x);
    element.setY(y);
}

} // namespace

void DevErrorDialogView::onInitialize() {
    addMessage();
    addCloseButton();
}

void DevErrorDialogView::addMessage() {
    constexpr double margin = 5;
    const auto background = elements().createFilledDisplayElement(panel.width, panel.height, panelColor);
    background->setAlpha(0.9);
    place(*background, panel.x, panel.y);
    elementAsContainer()->addChild(*background);

    const auto text = elements().createTextDisplayElement();
    text->setTextLocalizationEnabled(false);
    text->setFontSize(12);
    text->setColor(textColor);
    // With the margin of 5 on each side, the text is 502 by 330 and starts at (-251, -165).
    text->setWidth(panel.width - 2 * margin);
    text->setHeight(panel.height - 2 * margin);
    text->setText(_message);
    place(*text, panel.x + margin, panel.y + margin);
    elementAsContainer()->addChild(*text);
}

void DevErrorDialogView::addCloseButton() {
    constexpr double size = 32;
    const auto square = elements().createFilledDisplayElement(size, size, buttonColor);
    // Centres the square on its container, which at (224, 138) has it cover 208 to 240 across and
    // 122 to 154 down, 16 units inside the panel's corner.
    place(*square, -size / 2, -size / 2);
    const auto container = elements().createDisplayElementContainer();
    container->addChild(*square);
    place(*container, panel.right() - size, panel.bottom() - size);

    const auto button = create<UIButton>(container);
    button->setName("close");
    button->setClickEvent("CLOSE");
    bindEvent("CLOSE", bound<&UIDialogView::close>(this));
    addChildView(button);
}

void DevShowErrorDialogCommand::execute(const ErrorLogged& error) {
    _views->errorDialogManager().openDialogInFront(create<DevErrorDialogView>(error.message));
}

} // namespace sorbel
