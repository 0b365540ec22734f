/*
 * Takes the player from one screen to another in steps: begin(), leaveScreen(), loadScreen(),
 * createScreen(), showScreen() and enterScreen(). One leads to the next directly or through a
 * callback from step(), because dialogs, loaders and views may answer later. _current is the
 * change under way and _next the one that waits; _change grows at each beginning and end, which
 * tells late callbacks of an ended change apart. A failure goes through fail() and abandon(),
 * which clear up before anything else begins.
 */
#include "sorbel/game/ScreenNavigationContext.h"

#include "platform/core/Find.h"
#include "platform/core/Log.h"
#include "platform/runtime/Clock.h"
#include "platform/runtime/Error.h"
#include "platform/runtime/Loop.h"
#include "sorbel/core/AutoProfiler.h"
#include "sorbel/game/ScreenNavigationEvents.h"

namespace sorbel {

namespace {

/// The direction in which the navigation goes back by itself, when a screen can't be shown.
constexpr const char* goBack = "Go_Back";

constexpr const char* endedTransition = "the dialog that covers the change has ended";

} // namespace

ScreenNavigationContext::ScreenNavigationContext() {
    View::signalViewDisposed.add(bound<&ScreenNavigationContext::onViewDisposed>(this));
}

void ScreenNavigationContext::setHome(const std::string& key) {
    if (!_factories.contains(key))
        logWarn("{} is not yet a mapped screen.", key);
    _home = key;
}

// The key becomes its own template, so that factoryOf() can use the same two lookups for a screen
// that borrows no other's factory.
void ScreenNavigationContext::mapScreenTemplateFactory(const std::string& key, std::shared_ptr<ScreenFactory> factory) {
    _factories[key] = std::move(factory);
    _templates[key] = key;
}

void ScreenNavigationContext::mapScreenToTemplate(const std::string& screenKey, const std::string& templateKey) {
    _templates[screenKey] = templateKey;
}

// Screens that borrow this factory keep their entry in _templates, but lead to no factory until
// the key is mapped again. A change under way goes on, as it holds the factory itself.
void ScreenNavigationContext::unmapScreen(const std::string& key) {
    _factories.erase(key);
    _templates.erase(key);
    if (_home == key)
        _home.clear();
}

std::shared_ptr<ScreenFactory> ScreenNavigationContext::factoryOf(const std::string& screenKey) const {
    return valueIn(_factories, valueIn(_templates, screenKey));
}

void ScreenNavigationContext::goHome() {
    if (!_factories.contains(_home))
        throw Error("There is no mapping for the key " + (_home.empty() ? "null" : _home));
    goToScreen({{}, GoHome::TYPE, _home});
}

// During a change its destination counts, else the screen entered last. With "map" as home, the
// way from "map" to "shop" is away, and the way back isn't. While no entered screen is remembered,
// the answer is no.
bool ScreenNavigationContext::isAway() const {
    return !_lastEntered.destination.empty() && (_current ? _current->path : _lastEntered).destination != _home;
}

// The way home is asked for first, so that abandon() finds it waiting and begins it instead of
// going back to the last screen. Without a change under way, goHome() begins it directly.
void ScreenNavigationContext::giveUp() {
    goHome();
    if (_current && _current->path.destination != _home)
        abandon();
}

void ScreenNavigationContext::onLeaveScreen(const std::string& originScreenKey, const std::string& directionKey) {
    goToScreen({originScreenKey, directionKey, directionKey});
}

void ScreenNavigationContext::goToScreen(const ScreenNavigationPath& path,
                                         std::shared_ptr<TransitionDialogView> transition) {
    auto factory = factoryOf(path.destination);
    if (!factory) {
        logError("There is no screen {} to go to", path.destination);
        return;
    }
    // Replaces a change that still waits. The time is taken now, so the wait for the current
    // change counts as loading time.
    _next = {path, std::move(transition), std::move(factory), Clock::current().sinceStart()};
    if (!_current)
        begin();
}

void ScreenNavigationContext::begin() {
    _current = std::exchange(_next, std::nullopt);
    const std::uint64_t change = ++_change;
    if (IAutoProfiler* profiler = IAutoProfiler::instance())
        profiler->startProfile(_current->path.destination, AutoProfilerEnum::LOADING_TIME);
    Loop::current().guard([this] { signalScreenLeft.dispatch(); });
    // Whoever hears of a change may give it up, here and at its end.
    if (change == _change)
        step([this] { leaveScreen(); })();
}

// The number is taken when the step is made, not when it runs. A callback made in change 4 finds 5
// after endChange() and 6 after the next begin(), and returns.
Callback<void()> ScreenNavigationContext::step(std::function<void()> work) {
    return bound(this, [this, work = std::move(work), change = _change] {
        if (change != _change)
            return;
        try {
            work();
        } catch (const std::exception& error) {
            // The work ended its own change before it threw. fail() would now blame another change
            // or find none, so the error goes on to the caller.
            if (change != _change)
                throw;
            fail(error.what());
        }
    });
}

void ScreenNavigationContext::leaveScreen() {
    if (const auto& loader = _current->factory->loader()) {
        loader->signalLoadFailed.add(bound<&ScreenNavigationContext::fail>(this));
        loader->beforeLoad();
    }
    const auto transition = _current->transition;
    if (!transition) {
        // What the end of the former screen throws, here and below, is not the fault of the new one.
        Loop::current().guard([this] { _mainViewManager->exitCurrentScreen(); });
        loadScreen();
        return;
    }
    if (transition->isDisposed())
        throw Error(endedTransition);
    _mainViewManager->dialogManager().openDialogInFront(transition);
    transition->callWhenInitialized(
        step([this, &dialog = *transition] { dialog.transitionIn(step([this] { loadScreen(); })); }));
}

void ScreenNavigationContext::loadScreen() {
    // Set before anything is loaded: if load() throws, clearUpAfter() then unloads the new loader
    // and lets go of the former one.
    _current->hasLeft = true;
    if (_currentLoader)
        Loop::current().guard([this] { _currentLoader->unload(); });
    _current->factory->load(_current->path, step([this] { createScreen(); }));
}

void ScreenNavigationContext::createScreen() {
    // The former loader is done with only when the new screen is made. If this throws,
    // _currentLoader is still the former one, and clearUpAfter() finishes it.
    _current->screen = _current->factory->createScreen(_current->path.destination);
    if (_currentLoader)
        Loop::current().guard([this] { _currentLoader->afterUnload(); });
    _currentLoader = _current->factory->loader();
    // The template's key, not the screen's: "level7" mapped to "level" gives "level".
    _currentScreenKey = valueIn(_templates, _current->path.destination);
    if (const auto transition = _current->transition)
        transition->transitionOut(step([this] { showScreen(); }));
    else
        showScreen();
}

void ScreenNavigationContext::showScreen() {
    // From now on it may close.
    _current->transition = nullptr;
    const auto screen = _current->screen;
    _mainViewManager->addScreen(screen);
    screen->callWhenInitialized(step([this] { enterScreen(); }), step([this] { fail("its view could not be made"); }));
}

void ScreenNavigationContext::enterScreen() {
    // The screen is there, whatever the end of the former one or a listener throws.
    Loop& loop = Loop::current();
    const std::uint64_t change = _change;
    loop.guard([this] { _mainViewManager->enterScreen(_current->screen); });
    if (change != _change)
        return;
    const std::string name = _current->path.destination;
    if (IAutoProfiler* profiler = IAutoProfiler::instance())
        profiler->stopProfile(name, AutoProfilerEnum::LOADING_TIME);
    const double loadingTime = Clock::current().sinceStart() - _current->startTime;
    loop.guard([&] { signalScreenEntered.dispatch(name, loadingTime); });
    if (change != _change)
        return;
    // Remembered before the next change begins, so that this screen can be gone back to if that
    // one fails.
    _lastEntered = endChange().path;
    if (_next)
        begin();
}

// Once the screen is made, the end of the dialog just brings it up. Before that, closing a dialog
// that has arrived gives up the change, while the end of one that hasn't is a failure.
void ScreenNavigationContext::onViewDisposed(const View& view) {
    if (!_current || _current->transition.get() != &view)
        return;
    if (_current->screen)
        step([this] { showScreen(); })();
    else if (_current->transition->hasArrived())
        giveUpChange();
    else
        fail(endedTransition);
}

void ScreenNavigationContext::giveUpChange() {
    const std::string name = _current->path.destination;
    abandon();
    bus().tell(ScreenFailed{.screen = name, .isIntended = true});
}

// Needs a current change. Raising _change turns its outstanding steps into nothing, and removing
// the listener keeps a later failure of the loader from ending another change.
ScreenNavigationContext::Navigation ScreenNavigationContext::endChange() {
    if (const auto& loader = _current->factory->loader())
        loader->signalLoadFailed.remove(bound<&ScreenNavigationContext::fail>(this));
    ++_change;
    return *std::exchange(_current, std::nullopt);
}

void ScreenNavigationContext::fail(const std::string& why) {
    const std::string name = _current->path.destination;
    logError("The screen {} can't be shown: {}", name, why);
    abandon();
    bus().tell(ScreenFailed{name});
}

// There are three ways on. A waiting change begins; without one, the player goes back if the
// former screen has been left or none is shown; otherwise the former screen is still there and
// stays.
void ScreenNavigationContext::abandon() {
    const Navigation failed = endChange();
    clearUpAfter(failed);
    if (_next)
        begin();
    else if (failed.hasLeft || !_mainViewManager->currentScreenView())
        goBackFrom(failed.path.destination);
}

// Comes after endChange(), so that disposing of the dialog finds no current change in
// onViewDisposed(). The new loader is unloaded only if its loading had begun, but lets go in
// either case of what beforeLoad() held on to. The former one was unloaded in loadScreen() and is
// finished here, unless both are the same.
void ScreenNavigationContext::clearUpAfter(const Navigation& failed) {
    if (IAutoProfiler* profiler = IAutoProfiler::instance())
        profiler->stopProfile(failed.path.destination, AutoProfilerEnum::LOADING_TIME);
    failed.factory->forgetPath();
    Loop& loop = Loop::current();
    for (const std::shared_ptr<View>& view :
         {std::shared_ptr<View>(failed.screen), std::shared_ptr<View>(failed.transition)})
        if (view)
            loop.guard([&] { view->dispose(); });

    const auto loader = failed.factory->loader();
    if (loader && failed.hasLeft)
        loop.guard([&] { loader->unload(); });
    if (loader)
        loop.guard([&] { loader->afterUnload(); });
    if (!failed.hasLeft)
        return;
    _currentScreenKey.clear();
    const auto former = std::exchange(_currentLoader, nullptr);
    if (former && former != loader)
        loop.guard([&] { former->afterUnload(); });
}

/// Not as the player came there before: that may have led to the screen that has failed.
void ScreenNavigationContext::goBackFrom(const std::string& failed) {
    // The last screen is forgotten as it is read, so that failures don't go round in circles. With
    // "map" as home and "inn" entered last, a failing "shop" leads to "inn"; if that fails, to
    // "map"; if that fails too, nowhere.
    for (const std::string& screen : {std::exchange(_lastEntered, {}).destination, _home})
        if (screen != failed && factoryOf(screen)) {
            goToScreen({failed, goBack, screen});
            return;
        }
}

// The waiting change is dropped first, so that nothing follows. signalScreenLeft is told only
// without a change under way, because begin() has told it otherwise. A loader that is still
// current stays so, and lets go when the next screen is made.
void ScreenNavigationContext::justUnloadScreen() {
    _next.reset();
    if (_current)
        clearUpAfter(endChange());
    else if (_mainViewManager->currentScreenView())
        Loop::current().guard([this] { signalScreenLeft.dispatch(); });
    _mainViewManager->exitCurrentScreen();
    if (_currentLoader)
        _currentLoader->unload();
}

void ScreenNavigationContext::addCachedLoadingView(const std::string& name,
                                                   std::shared_ptr<TransitionDialogView> view) {
    _cachedLoadingViews[name] = std::move(view);
}

std::shared_ptr<TransitionDialogView> ScreenNavigationContext::getCachedLoadingView(const std::string& name) const {
    return valueIn(_cachedLoadingViews, name);
}

} // namespace sorbel
