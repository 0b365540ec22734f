#include "sorbel/display/widget/UIButton.h"

#include "platform/core/Log.h"
#include "sorbel/core/JsonUtils.h"
#include "sorbel/display/element/ITextDisplayElement.h"
#include "sorbel/display/view/ViewEvents.h"

namespace sorbel {

constexpr platform::Logger logger("UIButton");

UIButton::UIButton(std::shared_ptr<IDisplayElement> element) : Described(std::move(element)) {
    setInteractive();
    setNodeName(UINodeClassifications::BUTTON);
    if (const auto params = layoutParams())
        applyLayout(*params);
}

void UIButton::applyLayout(const platform::Record& params) {
    if (const auto label = element()->getChildElementByClass<ITextDisplayElement>()) {
        label->setText(params.get("txtLabel").text());
        label->setVAlign(params.get("verticalAlignment").text());
        label->setSingleLine(params.get("singleLine").boolean());
    }
    if (!params.has("btnClickEvent"))
        return;
    std::shared_ptr<platform::Record> data;
    if (const std::string& json = params.get("btnClickData").text(); !json.empty()) {
        try {
            data = parseJson(json).object<platform::Record>();
        } catch (const std::exception&) {
            logger.warn("Bad JSON data {} for button with instance name {}", json, element()->name());
        }
    }
    setClickEvent(params.get("btnClickEvent").text(), std::move(data));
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
