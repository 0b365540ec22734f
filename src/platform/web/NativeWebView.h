#pragma once

#include "platform/display/GpuStage.h"
#include "platform/display/MomentumController.h"
#include "platform/display/NativeStage.h"
#include "platform/display/Rectangle.h"
#include "platform/display/Sprite.h"
#include "platform/http/HttpTransport.h"
#include "platform/web/WebPage.h"

namespace platform {

/// A web page in a part of the window, above everything that the game draws. It shows what there is to read on the
/// page, and can be scrolled. A paragraph with a link leads there.
class NativeWebView : public Described<NativeWebView, Sprite> {
public:
    /// Raised when the view gets the input focus, and when it loses that to what is touched beside it.
    static constexpr const char* focusIn = "focusIn";
    static constexpr const char* focusOut = "focusOut";

    /// The place is in pixels of the window. The view is there until it is disposed of.
    NativeWebView(NativeStage& stage, const Rect& viewport) : _stage(stage), _viewport(viewport) {}

    void setViewport(const Rect& viewport);
    void assignFocus() { setFocused(true); }

    /// Shows the page at an "https://…" address, or an "http://…" one on this machine; for any other, why not.
    void loadURL(const std::string& url);

    void dispose() override;

protected:
    void onCreated() override;

private:
    void onResponded(int status, const HttpFields& headers);
    void onProgressed(double loaded, double total);
    void onCompleted();
    void onFailed(const std::string& reason);
    /// Shows this instead of a page.
    void say(const std::string& message);
    void show(WebPage page);

    void layOut();
    void addHeader(double width);
    void addText(double width);
    void addScrollBar(double width);
    void onFrame(FrameEvent& event);
    void scrollTo(double top);

    void onPressed(const Node* node) { setFocused(node && contains(*node)); }
    void setFocused(bool isFocused);

    NativeStage& _stage;
    Rect _viewport;
    bool _isFocused = false;

    std::string _url;
    WebPage _contents;
    std::shared_ptr<HttpTransport> _transport = create<HttpTransport>();

    /// What is below the header: its text moves within it.
    std::shared_ptr<Sprite> _page = create<Sprite>();
    std::shared_ptr<Sprite> _text = create<Sprite>();
    std::shared_ptr<Rectangle> _scrollBar;
    std::shared_ptr<PanGesture> _pan = create<PanGesture>(_page, &Point::y);
    std::shared_ptr<MomentumController> _momentum = create<MomentumController>();
    double _textHeight = 0;
    double _pageHeight = 0;
    double _top = 0;
};

} // namespace platform
