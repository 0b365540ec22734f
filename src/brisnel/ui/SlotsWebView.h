#pragma once

#include "platform/web/NativeWebView.h"

namespace brisnel {

/// A web page over the game, from its making until it is disposed of. Raises the focusIn and focusOut of the
/// NativeWebView that shows it.
class SlotsWebView : public Described<SlotsWebView, EventDispatcher> {
public:
    /// The place is in pixels of the window.
    SlotsWebView(NativeStage& stage, const Rect& rectangle, const std::string& url);
    ~SlotsWebView() override { dispose(); }

    void setRectangle(const Rect& rectangle) { _view->setViewport(rectangle); }
    void dispose();

protected:
    void onCreated() override;

private:
    void passOn(Event& event) { dispatchEvent(event); }

    std::shared_ptr<NativeWebView> _view;
};

} // namespace brisnel
