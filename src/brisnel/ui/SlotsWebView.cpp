/*
 * Owns one native web view: the constructor makes, focuses and loads it, onCreated forwards its
 * focus events, and dispose gives it up.
 */
#include "brisnel/ui/SlotsWebView.h"

namespace brisnel {

SlotsWebView::SlotsWebView(NativeStage& stage, const Rect& rectangle, const std::string& url)
    : _view(create<NativeWebView>(stage, rectangle)) {
    _view->assignFocus();
    _view->loadURL(url);
}

void SlotsWebView::onCreated() {
    for (const char* type : {NativeWebView::focusIn, NativeWebView::focusOut})
        _view->addEventListener(type, bound<&SlotsWebView::passOn>(this));
}

void SlotsWebView::dispose() {
    // Emptying _view first makes a second call do nothing, so the destructor may follow an
    // explicit dispose.
    if (const auto view = std::exchange(_view, nullptr))
        view->dispose();
}

} // namespace brisnel
