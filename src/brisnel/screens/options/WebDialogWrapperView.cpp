#include "brisnel/screens/options/WebDialogWrapperView.h"

#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"
#include "sorbel/display/widget/LayoutComponents.h"
#include "sorbel/game/GameEvents.h"

namespace brisnel {
namespace {

/// Within the panel, which leaves as much free at each side.
Rect placeInWindow() {
    const ScreenManager& screen = DisplayGlobalContext::screenManager();
    const Rect& seen = screen.viewport();
    const Rect free = withoutNotch(seen);
    const double pixels = screen.stage().stageWidth() / seen.width;
    return {pixels * (free.x - seen.x + free.width / 16), pixels * free.height / 16, pixels * free.width * 7 / 8,
            pixels * free.height * 7 / 8};
}

} // namespace

void WebDialogWrapperView::onInitialize() {
    _btnWebviewClose->setClickEvent(CLOSE_WEBVIEW_EVENT);
    bindEvent(CLOSE_WEBVIEW_EVENT, bound<&WebDialogWrapperView::close>(this));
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
    if (_page)
        _page->setRectangle(placeInWindow());
}

void WebDialogWrapperMediator::onRegister() {
    bus().on<GamePaused>(bound<&WebDialogWrapperView::closeWebView>(&view()));
    bus().on<GameResumed>(bound(this, [this] {
        if (view().hasArrived() && !view().isClosed())
            view().openWebView();
    }));
}

} // namespace brisnel
