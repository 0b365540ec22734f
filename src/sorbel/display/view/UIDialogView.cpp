#include "sorbel/display/view/UIDialogView.h"

#include "platform/tween/Tween.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"
#include "sorbel/display/element/TarnelDisplayElementFactory.h"
#include "sorbel/display/element/TarnelDisplayInputManager.h"
#include "sorbel/display/view/PopUp.h"
#include "sorbel/display/view/ViewEvents.h"

namespace sorbel {

UIDialogView::UIDialogView(std::shared_ptr<IDisplayElement> element, std::string name, Cover cover)
    : Described(std::move(element), std::move(name)), _cover(cover) {
    setNodeName(UINodeClassifications::DIALOG);
    // Of the two display lists, only the classic one needs it: there the dialog itself takes the mouse.
    if (dynamic_cast<TarnelDisplayElementFactory*>(&DisplayGlobalContext::elementFactory()))
        setInteractive();
}

// ---- Coming

void UIDialogView::onPlacedInFront() {
    if (auto* mouse = dynamic_cast<TarnelDisplayInputManager*>(inputManager()))
        mouse->blockClickThrough();
    _stage = Stage::arriving;
    elementAsContainer()->setTouched(Touched::container);
    show();
    onStageResize();
    if (!std::exchange(_wasShown, true))
        triggerNodeEvent("open", UINodeClassifications::DIALOG);
    triggerEvent(UIViewEvents::DIALOG_OPENED_IN_FRONT);
    if (_stage == Stage::arriving && !isClosed())
        move("intro", bound<&UIDialogView::arrive>(this));
}

void UIDialogView::arrive() {
    if (_stage != Stage::arriving || isClosed())
        return;
    _stage = Stage::arrived;
    elementAsContainer()->setTouched(Touched::children);
    onArrived();
    triggerEvent(UIViewEvents::DIALOG_ARRIVED);
}

void UIDialogView::onPlacedBehindFrontDialog() {
    if (std::exchange(_stage, Stage::behind) == Stage::behind)
        hide();
    elementAsContainer()->setTouched(Touched::nobody);
}

void UIDialogView::makeWay() {
    if (element()->isVisible())
        move("outro", bound(this, [this] {
                 if (_stage == Stage::behind)
                     hide();
             }));
}

void UIDialogView::move(const char* state, Callback<void()> onMoved) {
    constexpr double almostWhole = 0.9, small = 0.7;
    if (elementAsContainer()->numChildren() == 0)
        return onMoved();
    const bool isComing = _stage == Stage::arriving && !_isClosed;
    // It may have made way, or still be about to.
    if (isComing)
        Tween::to(element(), 0, {{"alpha", 1}, {"scaleX", 1}, {"scaleY", 1}});
    // Who makes way has to come back, and an "outro" may take away what no "intro" brings.
    if (_stage != Stage::behind && movingPart()->playDisplayState(state, onMoved))
        return;
    if (isComing)
        popUp(element(), std::move(onMoved), isFullScreen() ? almostWhole : small);
    else
        shrinkAway(element(), std::move(onMoved));
}

// ---- Going

void UIDialogView::close() {
    if (isDisposed() || std::exchange(_isClosed, true))
        return;
    const Dispatch dispatch;
    triggerNodeEvent("close_btn");
    triggerEvent(UIViewEvents::DIALOG_CLOSING);
    onClosed();
}

void UIDialogView::onClosed() {
    tellOfEnd();
    triggerEvent(UIViewEvents::DIALOG_CLOSED);
    leave();
}

void UIDialogView::leave() {
    if (isDisposed())
        return;
    if (_stage == Stage::behind)
        return dispose();
    // The player goes on with what lies behind it.
    elementAsContainer()->setTouched(Touched::nobody);
    DisplayGlobalContext::screenManager().stage().touchInput().uncover();
    move("outro", bound<&UIDialogView::dispose>(this));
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

} // namespace sorbel
