#include "sorbel/display/widget/UIButton.h"

#include "sorbel/display/view/ViewEvents.h"

namespace sorbel {

UIButton::UIButton(std::shared_ptr<IDisplayElement> element) : Described(std::move(element)) {
    setInteractive();
    setNodeName(UINodeClassifications::BUTTON);
}

void UIButton::onInitialize() {
    inputManager()->enableInputHandler<IClickHandler>();
}

void UIButton::setClickEvent(platform::EventType type, std::shared_ptr<platform::Record> data) {
    _clickEventType = type;
    _clickEventData = std::move(data);
}

void UIButton::onClick() {
    if (!element()->isVisible())
        return;
    triggerNodeEvent("click");
    if (_clickEventType)
        triggerEvent(*_clickEventType, _clickEventData);
}

void UIButton::dispose() {
    UIView::dispose();
    // A click has put the button into its data.
    _clickEventData = nullptr;
}

} // namespace sorbel
