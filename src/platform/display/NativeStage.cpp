/*
 * Runs the window: it is a source of the loop, a stage for the device's own panels, and the place
 * where the game's picture gets drawn. SDL events come in through poll(), and handle() sorts them
 * into touches, mouse events, keys and news of the window or the application. Touches wait for
 * onFrame(), which delivers them, tells the stages of the frame and draws a picture if one is due.
 * Whatever spoils the window's content sets _isExposed, and that forces the next picture.
 */
#include "platform/display/NativeStage.h"

#include "platform/core/Log.h"
#include "platform/display/DisplayList.h"
#include "platform/display/NativeLook.h"
#include "platform/display/Rectangle.h"
#include "platform/http/HttpRequest.h"
#include "platform/runtime/Application.h"
#include "platform/runtime/Clock.h"
#include "platform/runtime/Device.h"
#include "platform/runtime/Error.h"
#include "platform/runtime/Timer.h"
#include "platform/runtime/Translation.h"

#include <SDL.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

namespace platform {
namespace {

constexpr const char* title = "Brisnel";
constexpr int mouseId = 0;

// Key codes of SDL go into a KeyEvent unchanged, so the two have to agree on this one.
static_assert(KeyEvent::back == SDLK_AC_BACK);

bool hasBackKey(Device::Profile profile) {
    return profile != Device::Profile::ios;
}

void raise(EventDispatcher& source, EventType type) {
    source.dispatchEvent(Event(type));
}

/// The stage of the display list, while that runs.
GpuStage* runningStage() {
    const DisplayList* list = DisplayList::current();
    return list && list->isRunning() ? list->stage().get() : nullptr;
}

// The deleter of _window. The window has to go before the video subsystem that it belongs to.
void closeWindow(SDL_Window* window) {
    SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

SDL_Window* openWindow(int width, int height, NativeStage::Visibility visibility) {
    // SDL picks its driver while the video subsystem starts, so the hint has to come first.
    SDL_SetHint(SDL_HINT_VIDEODRIVER,
                visibility == NativeStage::Visibility::headless ? Renderer::headlessDriver : nullptr);
    const auto fail = [] { throw Error(std::string("No window can be opened: ") + SDL_GetError()); };
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        fail();
    // Where there is no screen, a window would open all the same, and the game run on unseen.
    const std::string driver = SDL_GetCurrentVideoDriver();
    if (visibility == NativeStage::Visibility::onScreen && (driver == Renderer::headlessDriver || driver == "dummy"))
        throw Error("There is no screen to play on. With --headless the game does without one.");
    SDL_Window* window = SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                                          SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE);
    if (!window)
        fail();
    return window;
}

} // namespace

NativeStage::NativeStage(int width, int height, Visibility visibility)
    : _window(openWindow(width, height, visibility), &closeWindow), _renderer(_window.get()),
      _cursor(nullptr, &SDL_FreeCursor) {
    _loop.addSource(*this);
    // A window opens in front, whatever an earlier one has told.
    raise(Application::current(), Application::activate);
}

NativeStage::~NativeStage() {
    // The loop must not poll a stage that is gone.
    _loop.removeSource(*this);
}

Rect NativeStage::size() const {
    int width = 0;
    int height = 0;
    SDL_GetWindowSize(_window.get(), &width, &height);
    return {0, 0, static_cast<double>(width), static_cast<double>(height)};
}

void NativeStage::setIcon(const Bitmap& icon) {
    const int width = icon.width(), height = icon.height();
    // The surface borrows the bitmap's pixels, four bytes each in rows without padding: a width of
    // 64 makes rows of 256 bytes. SDL takes a copy for the icon, so the surface can be freed right
    // after, and the bitmap keeps its pixels.
    SDL_Surface* const surface = SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint8_t*>(icon.pixel(0, 0)), width,
                                                                    height, 32, 4 * width, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(_window.get(), surface);
    SDL_FreeSurface(surface);
}

Rect NativeStage::monitor() const {
    SDL_Rect bounds{};
    SDL_GetDisplayBounds(SDL_GetWindowDisplayIndex(_window.get()), &bounds);
    return {0, 0, static_cast<double>(bounds.w), static_cast<double>(bounds.h)};
}

void NativeStage::setDisplayState(DisplayState state) {
    if (state == _displayState)
        return;
    // Set before the event is raised, so that listeners find the new state.
    _displayState = state;
    SDL_SetWindowFullscreen(_window.get(), state == DisplayState::normal ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
    raise(*this, fullScreen);
}

void NativeStage::setKeptAwake(bool isKeptAwake) {
    if (isKeptAwake)
        SDL_DisableScreenSaver();
    else
        SDL_EnableScreenSaver();
}

void NativeStage::openPage(const std::string& url) {
    if (!isWebAddress(url) && !url.starts_with("fb://")) {
        logWarn("This is no page to open: {}", url);
        return;
    }
    pageOpened.dispatch(url);
    // Without a screen nobody would see it.
    if (Renderer::isHeadless())
        return;
    // SDL could do that, too, but doesn't tell when there is no browser.
    std::string opener = "xdg-open", address = url;
    // posix_spawnp wants writable strings, hence the copies. There is no shell in between, so the
    // address arrives as one argument whatever characters it holds.
    char* const arguments[] = {opener.data(), address.data(), nullptr};
    pid_t process = 0;
    if (posix_spawnp(&process, opener.c_str(), nullptr, nullptr, arguments, environ) != 0)
        return pageRefused.dispatch(url);
    constexpr double refusalMs = 1000;
    // Looks in on the opener once, without waiting. If it is still running, waitpid answers 0
    // instead of its id, and that counts as no refusal; an exit with a status other than 0 counts
    // as one.
    after(refusalMs, bound(this, [this, process, url] {
              int status = 0;
              if (waitpid(process, &status, WNOHANG) == process && status != 0)
                  pageRefused.dispatch(url);
          }));
}

void NativeStage::copyText(const std::string& text) {
    SDL_SetClipboardText(text.c_str());
}

void NativeStage::close() {
    // Told while the loop still runs, so listeners can act before it stops.
    raise(Application::current(), Application::closing);
    _loop.stop();
}

void NativeStage::openContext() {
    try {
        // The renderer comes first, as everything after it draws with the new context. If it
        // fails, the requester hears of the refusal and nothing else here happens. contextCreated
        // comes last, when the window shows either the picture or a word that it is on its way.
        _renderer.recreate();
    } catch (const Error& error) {
        logWarn("{}", error.what());
        return _context->refused();
    }
    _context->granted();
    // What was drawn with the former context can't be built upon.
    forgetPicture();
    showPicture();
    _renderer.transfer().restore();
    if (_renderer.transfer().isAwaited())
        showThatItGoesOn();
    contextCreated.dispatch();
}

void NativeStage::showThatItGoesOn() {
    constexpr double textSize = 28;
    const auto text = native::makeCentredText(stageWidth(), stageHeight(), translated("One moment…"),
                                              textSize * native::scaleFor(*this), Rectangle::white);
    _renderer.clear();
    // Recorded apart from _painter, whose drawing stays as it is. forgetPicture() has left
    // _isExposed set by now, so the real picture takes the place of this text once the renderer is
    // ready.
    _renderer.draw(Painter::record([&](Painter& painter, const DrawState& state) { text->draw(painter, state); }));
    _renderer.present();
}

std::shared_ptr<Bitmap> NativeStage::picture() {
    // This clears _isExposed, which is why it is set again below: otherwise what was painted just
    // for the capture could stay off the window.
    paintPicture();
    // The window itself hasn't got it.
    _isExposed = true;
    _backdrop.forget();
    return _renderer.capture(_painter.drawing());
}

void NativeStage::poll() {
    SDL_Event event;
    // Each event is guarded on its own, not the queue as a whole.
    while (SDL_PollEvent(&event))
        _loop.guard([&] { handle(event); });
}

bool NativeStage::wait(double ms) {
    // SDL would look for events a thousand times a second.
    if (Renderer::isHeadless())
        return false;
    // Without an event to fill, SDL leaves the one it finds in the queue for poll(). Rounding up
    // matters for short waits: 0.4 ms would become 0, which doesn't wait at all.
    SDL_WaitEventTimeout(nullptr, static_cast<int>(std::ceil(ms)));
    return true;
}

void NativeStage::wake() {
    SDL_Event event{};
    // handle() has no case for this type. Its arrival is enough to end the wait.
    event.type = SDL_USEREVENT;
    SDL_PushEvent(&event);
}

void NativeStage::handle(const SDL_Event& event) {
    const auto pointer = [&](TouchPhase phase, const auto& mouse) {
        const Point pixel{static_cast<double>(mouse.x), static_cast<double>(mouse.y)};
        // SDL also reports a finger as a mouse. That finger reaches the touch input by its own
        // events and would count twice, while the mouse input has no other word of it.
        if (mouse.which != SDL_TOUCH_MOUSEID)
            _touchInput.add(mouseId, phase, pixel);
        _mouseInput.add(phase, pixel);
        showCursor(pixel);
    };
    const auto finger = [&](TouchPhase phase) {
        // Moved up by one, so that finger 0 becomes 1 and 0 stays with the mouse.
        const int id = static_cast<int>(event.tfinger.fingerId) + mouseId + 1;
        // SDL gives fingers as shares of the window: 0.25 on a stage 800 wide is 200.
        _touchInput.add(id, phase, {event.tfinger.x * stageWidth(), event.tfinger.y * stageHeight()});
    };
    switch (event.type) {
    case SDL_MOUSEMOTION:
        return pointer(event.motion.state & SDL_BUTTON_LMASK ? TouchPhase::moved : TouchPhase::hover, event.motion);
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        if (event.button.button == SDL_BUTTON_LEFT)
            pointer(event.type == SDL_MOUSEBUTTONDOWN ? TouchPhase::began : TouchPhase::ended, event.button);
        return;
    case SDL_MOUSEWHEEL:
        return _mouseInput.turnWheel(event.wheel.y);
    case SDL_FINGERDOWN:
        return finger(TouchPhase::began);
    case SDL_FINGERMOTION:
        return finger(TouchPhase::moved);
    case SDL_FINGERUP:
        return finger(TouchPhase::ended);
    case SDL_KEYDOWN:
        // A key that is held repeats, but was pressed once.
        if (!event.key.repeat)
            handleKey(KeyEvent::keyDown, event.key.keysym.sym);
        return;
    case SDL_KEYUP:
        return handleKey(KeyEvent::keyUp, event.key.keysym.sym);
    case SDL_WINDOWEVENT:
        return handleWindow(event.window.event);
    case SDL_APP_DIDENTERFOREGROUND:
        return raise(Application::current(), Application::activate);
    case SDL_APP_WILLENTERBACKGROUND:
        return raise(Application::current(), Application::deactivate);
    case SDL_RENDER_DEVICE_RESET:
        return recreateContext();
    case SDL_RENDER_TARGETS_RESET:
        return forgetPicture();
    case SDL_QUIT:
        return close();
    }
}

void NativeStage::showCursor(Point pixel) {
    const Node* node = nodeAt(pixel);
    // The nearest ancestor that asks for the hand decides, so a label inside a button gets it too.
    // Running out of parents means the arrow.
    while (node && !node->hasHandCursor())
        node = node->parent();
    const bool isHand = node != nullptr;
    // Stores the new answer and compares the old one, so a cursor is made just when the answer
    // changes, not with each movement.
    if (std::exchange(_hasHandCursor, isHand) == isHand)
        return;
    _cursor.reset(SDL_CreateSystemCursor(isHand ? SDL_SYSTEM_CURSOR_HAND : SDL_SYSTEM_CURSOR_ARROW));
    SDL_SetCursor(_cursor.get());
}

void NativeStage::handleWindow(int what) {
    switch (what) {
    case SDL_WINDOWEVENT_EXPOSED:
        _isExposed = true;
        return;
    case SDL_WINDOWEVENT_SIZE_CHANGED:
        _isExposed = true;
        return raise(*this, resize);
    case SDL_WINDOWEVENT_FOCUS_GAINED:
        return raise(Application::current(), Application::activate);
    case SDL_WINDOWEVENT_FOCUS_LOST:
        return raise(Application::current(), Application::deactivate);
    }
}

void NativeStage::handleKey(const char* type, int code) {
    // Gives a keyboard a back key where the simulated device has one. On the others escape remains
    // itself.
    if (code == SDLK_ESCAPE && hasBackKey(Device::current().profile))
        code = KeyEvent::back;
    // Compares pointers, not text, so callers have to pass the constants of KeyEvent. Letting go
    // of the back key takes the ordinary way below.
    if (code == KeyEvent::back && type == KeyEvent::keyDown)
        return pressBack();
    KeyEvent event(type, code);
    dispatchEvent(event);
}

/// Who presses it twice has meant what the first press was taken for, and not what comes to light by that.
void NativeStage::pressBack() {
    constexpr double doublePressMs = 200;
    const double now = Clock::current().sinceStart();
    // A press taken at 1000 ms makes this swallow others until 1200. Those swallowed don't extend
    // the time.
    if (now < _backTakenUntil)
        return;
    KeyEvent event(KeyEvent::keyDown, KeyEvent::back);
    // False means that a listener prevented the default, as an open NativePanel does. If nobody
    // did, back leaves the application.
    if (dispatchEvent(event))
        close();
    else
        _backTakenUntil = now + doublePressMs;
}

void NativeStage::onFrame(double seconds) {
    _renderer.transfer().onFrame();
    // After the loss of the context everything stands still until what the screen shows is back. Nobody can mean
    // anything by a touch then.
    if (!_renderer.isReady())
        return _touchInput.deliver({});
    // Touches go before the frame events, so a frame's listeners already see what a touch has
    // brought about.
    _touchInput.deliver(stages());
    _loop.guard([&] { dispatchEvent(*create<FrameEvent>(seconds)); });
    // Asked for anew after the first event, since its listeners may have started or stopped the
    // display list.
    if (GpuStage* stage = runningStage())
        _loop.guard([&] { stage->dispatchEvent(*create<FrameEvent>(seconds)); });

    // The count goes up whether or not a picture is due, and isPictureDue() reads it, so the
    // increment has to stay in front.
    if (++_framesSincePicture >= _framesPerPicture && isPictureDue()) {
        _framesSincePicture = 0;
        showPicture();
    }
}

void NativeStage::showPicture() {
    paintPicture();
    _backdrop.draw(_renderer, _painter.drawing(), _painter.formerDrawing());
    // With holes in it, it is drawn again when everything is there.
    if (_renderer.transfer().isAwaited())
        forgetPicture();
    else
        _renderer.present();
}

const std::vector<Stage*>& NativeStage::stages() const {
    // Refills the same vector, so a reference from an earlier call changes with it. The window's
    // own stage comes first here although it is painted last, on top.
    _stages.assign({const_cast<NativeStage*>(this)});
    if (GpuStage* stage = runningStage())
        _stages.push_back(stage);
    return _stages;
}

/// The device rests while nothing but scenery moves.
bool NativeStage::isPictureDue() const {
    constexpr int framesPerScenery = 2;
    if (_isExposed || isAnyStage(&Node::hasChangedAtOnce))
        return true;
    // With _framesPerPicture at 1, slow changes alone get a picture on every second frame, while a
    // change at once gets it on the next.
    return _framesSincePicture >= framesPerScenery && (isAnyStage(&Node::hasChanged) || _painter.isOutdated());
}

bool NativeStage::isAnyStage(bool (Node::*condition)() const) const {
    return std::ranges::any_of(stages(), [&](const Stage* stage) { return (stage->*condition)(); });
}

void NativeStage::paintPicture() {
    _painter.begin();
    if (const DisplayList* list = DisplayList::current()) {
        // Here the list needn't be running: a stopped one gets no frame events but stays in the
        // picture. The clip keeps nodes that reach beyond the viewport out of the rest of the
        // window.
        GpuStage& stage = *list->stage();
        _painter.drawClipped(stage.viewport(), [&] { stage.draw(_painter, {stage.toPixels(), 1, "normal"}); });
    }
    // Painted after the game, so the device's panels cover it. The matrix is the identity, as
    // units of this stage are the window's own.
    Node::draw(_painter, {{}, 1, "normal"});
    _isExposed = false;
    endPicture();
}

void NativeStage::forgetPicture() {
    // A picture begun and ended with nothing in it replaces the last one, so the next can't take
    // over parts of that.
    _painter.begin();
    _backdrop.forget();
    endPicture();
    _isExposed = true;
}

} // namespace platform
