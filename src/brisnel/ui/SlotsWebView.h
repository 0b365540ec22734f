#pragma once

#include "platform/web/NativeWebView.h"

namespace brisnel {

/// A web page over the game, from its making until it is disposed of. Raises the focusIn and focusOut of the
/// NativeWebView that shows it.
class SlotsWebView : public platform::Described<SlotsWebView, platform::EventDispatcher> {
public:
    /// The place is in pixels of the window.
    SlotsWebView(platform::NativeStage& stage, const platform::Rect& rectangle, const std::string& url);
    ~SlotsWebView() override { dispose(); }

    void setRectangle(const platform::Rect& rectangle) { _view->setViewport(rectangle); }
    void dispose();

protected:
    void onCreated() override;

private:
    void passOn(platform::Event& event) { dispatchEvent(event); }

    std::shared_ptr<platform::NativeWebView> _view;
};

} // namespace brisnel
