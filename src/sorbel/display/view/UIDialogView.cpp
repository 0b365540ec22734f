#include "sorbel/display/view/UIDialogView.h"

#include "sorbel/display/view/ViewEvents.h"

namespace sorbel {

UIDialogView::UIDialogView(std::shared_ptr<IDisplayElement> element, std::string name, Cover cover)
    : Described(std::move(element), std::move(name)), _cover(cover) {
    setNodeName(UINodeClassifications::DIALOG);
}

void UIDialogView::onElementAssigned() {
    triggerNodeEvent("open", UINodeClassifications::DIALOG);
}

void UIDialogView::close() {
    if (isDisposed() || std::exchange(_isClosing, true))
        return;
    const platform::Dispatch dispatch;
    triggerNodeEvent("close_btn");
    triggerEvent(UIViewEvents::DIALOG_CLOSING);
    onClosed();
}

void UIDialogView::onClosed() {
    triggerEvent(UIViewEvents::DIALOG_CLOSED);
    dispose();
}

void UIDialogView::dispose() {
    triggerNodeEvent("close", UINodeClassifications::DIALOG);
    UIContainerView::dispose();
}

void UIDialogView::onPlacedInFront() {
    show();
    onStageResize();
    triggerEvent(UIViewEvents::DIALOG_OPENED_IN_FRONT);
}

void UIDialogView::onPlacedBehindFrontDialog() {
    hide();
}

} // namespace sorbel
