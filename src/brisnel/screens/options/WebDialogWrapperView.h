#pragma once

#include "brisnel/ui/SlotsWebView.h"
#include "platform/core/Current.h"
#include "sorbel/display/view/UIDialogView.h"
#include "sorbel/display/view/ViewMediator.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// Shows a web page over the game while it is in front.
class WebDialogWrapperView : public Described<WebDialogWrapperView, UIDialogView>,
                             public Current<WebDialogWrapperView> {
public:
    static inline const EventType CLOSE_WEBVIEW_EVENT = "WebDialogWrapperView_WebViewClose";

    explicit WebDialogWrapperView(std::string url) : Described(nullptr, "webView"), _url(std::move(url)) {}

    static void describe(Description<WebDialogWrapperView>& dialog) {
        dialog.asset("element", {"globalHud", "PanelWebView"}).assets<&WebDialogWrapperView::_btnWebviewClose>();
    }

    const std::string& url() const { return _url; }
    /// Loads the page from its address.
    void openWebView();
    void closeWebView() { _page.reset(); }

    void onPlacedBehindFrontDialog() override;
    void onStageResize() override;

protected:
    void onInitialize() override;
    void onArrived() override;
    void onClosed() override;

private:
    Rect placeInWindow() const;

    std::string _url;
    std::shared_ptr<UIButton> _btnWebviewClose;
    std::shared_ptr<SlotsWebView> _page;
};

/// Takes the page away while the game is in the background.
class WebDialogWrapperMediator : public Described<WebDialogWrapperMediator, ViewMediator<WebDialogWrapperView>> {
public:
    void onRegister() override;
};

} // namespace brisnel
