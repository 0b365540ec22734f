#include "sorbel/display/view/UIDialogView.h"

#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/element/TarnelDisplayElementFactory.h"
#include "sorbel/display/element/TarnelDisplayInputManager.h"
#include "sorbel/display/view/ViewEvents.h"

namespace sorbel {

UIDialogView::UIDialogView(std::shared_ptr<IDisplayElement> element, std::string name, Cover cover)
    : Described(std::move(element), std::move(name)), _cover(cover) {
    setNodeName(UINodeClassifications::DIALOG);
    if (dynamic_cast<TarnelDisplayElementFactory*>(&DisplayGlobalContext::elementFactory()))
        setInteractive();
}

void UIDialogView::setMouseChildren(bool hasMouseChildren) {
    if (auto* mouse = dynamic_cast<TarnelDisplayInputManager*>(inputManager()))
        mouse->setMouseChildren(hasMouseChildren);
}

void UIDialogView::close() {
    if (isDisposed() || std::exchange(_isClosing, true))
        return;
    const platform::Dispatch dispatch;
    triggerNodeEvent("close_btn");
    setMouseChildren(false);
    triggerEvent(UIViewEvents::DIALOG_CLOSING);
    onClosed();
}

void UIDialogView::onClosed() {
    tellOfEnd();
    triggerEvent(UIViewEvents::DIALOG_CLOSED);
    dispose();
}

void UIDialogView::dispose() {
    tellOfEnd();
    UIContainerView::dispose();
}

/// While the dialog is still where it can be heard.
void UIDialogView::tellOfEnd() {
    if (std::exchange(_wasShown, false))
        triggerNodeEvent("close", UINodeClassifications::DIALOG);
}

void UIDialogView::onPlacedInFront() {
    if (auto* mouse = dynamic_cast<TarnelDisplayInputManager*>(inputManager()))
        mouse->blockClickThrough();
    setMouseChildren(true);
    show();
    onStageResize();
    if (!std::exchange(_wasShown, true))
        triggerNodeEvent("open", UINodeClassifications::DIALOG);
    triggerEvent(UIViewEvents::DIALOG_OPENED_IN_FRONT);
}

void UIDialogView::onPlacedBehindFrontDialog() {
    setMouseChildren(false);
    hide();
}

} // namespace sorbel
