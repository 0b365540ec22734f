#pragma once

#include "platform/core/Signal.h"
#include "platform/display/Backdrop.h"
#include "platform/display/MouseInput.h"
#include "platform/display/Painter.h"
#include "platform/display/Renderer.h"
#include "platform/display/TouchInput.h"
#include "platform/runtime/Loop.h"
#include "platform/runtime/Wish.h"

struct SDL_Cursor;
struct SDL_Window;
union SDL_Event;

namespace platform {

/// A key went down or up.
class KeyEvent : public Described<KeyEvent, Event> {
public:
    static constexpr const char* keyDown = "keyDown";
    static constexpr const char* keyUp = "keyUp";
    /// The device's back key, which leaves the application unless that is prevented. On a desktop, Escape stands for
    /// it.
    static constexpr int back = 0x4000010E;

    KeyEvent(EventType type, int keyCode) : Described(type), _keyCode(keyCode) {}

    int keyCode() const { return _keyCode; }
    std::shared_ptr<Event> clone() const override { return create<KeyEvent>(type(), _keyCode); }

private:
    int _keyCode;
};

/// The window: its size, its keys, and what it draws. It also tells the Application when that comes and goes.
///
/// Its units are pixels, and it is never scaled. Nodes added to it lie above everything that the display list shows,
/// and are there before the display list is: the splash, alerts and web pages.
class NativeStage : public Described<NativeStage, Stage>, private LoopSource {
public:
    /// Raised when the display state has changed.
    static constexpr const char* fullScreen = "fullScreen";

    enum class Visibility { onScreen, headless };
    enum class DisplayState { normal, fullScreen, fullScreenInteractive };

    NativeStage(int width, int height, Visibility visibility);
    ~NativeStage() override;

    double stageWidth() const override { return size().width; }
    double stageHeight() const override { return size().height; }
    Matrix toPixels() const override { return {}; }

    /// What the system shows beside the window's title, and in its lists of windows.
    void setIcon(const Bitmap& icon);
    /// The size of the monitor that the window is on.
    Rect monitor() const;

    /// Frames a second, 60 at the most.
    double frameRate() const { return _loop.frameRate(); }
    void setFrameRate(double rate) { _loop.setFrameRate(rate); }

    DisplayState displayState() const { return _displayState; }
    void setDisplayState(DisplayState state);
    /// Whether the device stays on when nobody touches it.
    void setKeptAwake(bool isKeptAwake);

    /// Leads to a page outside the game, in the browser of whoever plays here. Anything but a page is not opened.
    void openPage(const std::string& url);
    Signal<const std::string&> pageOpened;
    /// There is no browser, or it can't show that page.
    Signal<const std::string&> pageRefused;
    /// For the user to insert elsewhere.
    void copyText(const std::string& text);

    /// Leaves the application, as closing the window does.
    void close();

    /// The node that a touch at a pixel goes to now, or none. Nobody can touch what lies beside the window.
    Node* nodeAt(Point pixel) const { return size().contains(pixel) ? _touchInput.nodeAt(pixel, stages()) : nullptr; }
    TouchInput& touchInput() { return _touchInput; }
    Renderer& renderer() { return _renderer; }
    /// Makes the GPU context anew, as after its loss. Until the GPU lets us have it, everything stands still.
    void recreateContext() { _context->begin(); }
    Signal<> contextCreated;

    /// Draws in one of so many frames only, where nobody watches.
    void setFramesPerPicture(int frames) { _framesPerPicture = frames; }
    /// The screen as it is now.
    std::shared_ptr<Bitmap> picture();

protected:
    void onCreated() override { _loop.onFrame = bound<&NativeStage::onFrame>(this); }

private:
    void poll() override;
    bool wait(double ms) override;
    void wake() override;

    void handle(const SDL_Event& event);
    /// Over what can be pressed, the mouse is a hand.
    void showCursor(Point pixel);
    void handleWindow(int what);
    void handleKey(const char* type, int code);
    void pressBack();
    void onFrame(double seconds);
    /// What can be touched, the top first.
    const std::vector<Stage*>& stages() const;
    bool isPictureDue() const;
    /// Whether that holds for the window or for what the display list shows.
    bool isAnyStage(bool (Node::*condition)() const) const;
    void openContext();
    void paintPicture();
    void showPicture();
    /// While what was on the screen is brought again.
    void showThatItGoesOn();
    /// Has everything drawn anew, after the loss of textures that were drawn to.
    void forgetPicture();
    Rect size() const;

    Loop& _loop = Loop::current();
    std::unique_ptr<SDL_Window, void (*)(SDL_Window*)> _window;
    Renderer _renderer;
    std::shared_ptr<Wish> _context = create<Wish>(bound<&NativeStage::openContext>(this), 100);
    Painter _painter;
    Backdrop _backdrop;
    TouchInput _touchInput;
    MouseInput _mouseInput{*this};
    /// None until the mouse has been over a button.
    std::unique_ptr<SDL_Cursor, void (*)(SDL_Cursor*)> _cursor;
    bool _hasHandCursor = false;
    double _backTakenUntil = 0;
    DisplayState _displayState = DisplayState::normal;
    bool _isExposed = true;
    /// The room for stages(), which every frame asks for.
    mutable std::vector<Stage*> _stages;
    int _framesPerPicture = 1;
    int _framesSincePicture = 0;
};

} // namespace platform
