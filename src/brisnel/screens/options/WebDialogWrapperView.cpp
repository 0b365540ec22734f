/*
 * Keeps a web page above a panel of the game for as long as it should be seen. The page is created
 * when the panel has arrived and dropped when the dialog closes, goes behind another one or the
 * game is paused. After a pause it is created anew, so it loads again from its address.
 */
#include "brisnel/screens/options/WebDialogWrapperView.h"

#include "platform/display/DisplayList.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"
#include "sorbel/display/widget/LayoutComponents.h"
#include "sorbel/game/GameEvents.h"

namespace brisnel {

void WebDialogWrapperView::onInitialize() {
    _btnWebviewClose->setClickEvent(CLOSE_WEBVIEW_EVENT);
    bindEvent(CLOSE_WEBVIEW_EVENT, bound<&WebDialogWrapperView::close>(this));
}

/// In pixels. Within the panel, which leaves as much free at each side as the button needs at the right.
Rect WebDialogWrapperView::placeInWindow() const {
    const Rect& seen = DisplayGlobalContext::screenManager().viewport();
    const Rect free = withoutNotch(seen);
    // The room from the button's left edge to the right end of the free area. If that area runs
    // from 0 to 1000 and the button starts at 920, the side is 80 and the page is 840 wide.
    const double side = free.x + free.width - _btnWebviewClose->element()->getBounds(*element()).x;
    return DisplayList::current()->stage()->toPixels() *
           Rect{free.x - seen.x + side, free.height / 16, free.width - 2 * side, free.height * 7 / 8};
}

void WebDialogWrapperView::openWebView() {
    _page = create<SlotsWebView>(DisplayGlobalContext::screenManager().stage(), placeInWindow(), _url);
}

/// The page lies over everything, and doesn't move with the panel.
void WebDialogWrapperView::onArrived() {
    openWebView();
}

void WebDialogWrapperView::onClosed() {
    closeWebView();
    UIDialogView::onClosed();
}

void WebDialogWrapperView::onPlacedBehindFrontDialog() {
    closeWebView();
    UIDialogView::onPlacedBehindFrontDialog();
}

void WebDialogWrapperView::onStageResize() {
    UIDialogView::onStageResize();
    // There is no page before the panel has arrived or after it was taken away.
    if (_page)
        _page->setRectangle(placeInWindow());
}

void WebDialogWrapperMediator::onRegister() {
    bus().on<GamePaused>(bound<&WebDialogWrapperView::closeWebView>(&view()));
    bus().on<GameResumed>(bound(this, [this] {
        // Before the arrival there is nothing to bring back, as onArrived opens the page itself.
        if (view().hasArrived() && !view().isClosed())
            view().openWebView();
    }));
}

} // namespace brisnel
