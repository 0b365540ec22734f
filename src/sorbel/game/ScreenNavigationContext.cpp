#include "sorbel/game/ScreenNavigationContext.h"

#include "platform/core/Log.h"
#include "platform/runtime/Clock.h"
#include "platform/runtime/Error.h"
#include "sorbel/core/AutoProfiler.h"
#include "sorbel/game/ScreenNavigationEvents.h"

namespace sorbel {

using platform::bound;

namespace {

constexpr platform::Logger logger("GAME");

template <class Value>
Value valueOf(const std::map<std::string, Value>& values, const std::string& key) {
    const auto found = values.find(key);
    return found == values.end() ? Value() : found->second;
}

} // namespace

void ScreenNavigationContext::setHome(const std::string& key) {
    if (!_factories.contains(key))
        logger.warn("{} is not yet a mapped screen.", key);
    _home = key;
}

void ScreenNavigationContext::mapScreenTemplateFactory(const std::string& key, std::shared_ptr<ScreenFactory> factory) {
    _factories[key] = std::move(factory);
    _templates[key] = key;
}

void ScreenNavigationContext::mapScreenToTemplate(const std::string& screenKey, const std::string& templateKey) {
    _templates[screenKey] = templateKey;
}

void ScreenNavigationContext::unmapScreen(const std::string& key) {
    _factories.erase(key);
    _templates.erase(key);
    if (_home == key)
        _home.clear();
}

std::shared_ptr<ScreenFactory> ScreenNavigationContext::factoryOf(const std::string& screenKey) const {
    return valueOf(_factories, valueOf(_templates, screenKey));
}

void ScreenNavigationContext::goHome() {
    if (!_factories.contains(_home))
        throw platform::Error("There is no mapping for the key " + (_home.empty() ? "null" : _home));
    goToScreen({{}, ScreenNavigationEvents::GO_HOME.text(), _home});
}

void ScreenNavigationContext::onLeaveScreen(const std::string& originScreenKey, const std::string& directionKey) {
    goToScreen({originScreenKey, directionKey, directionKey});
}

void ScreenNavigationContext::goToScreen(const ScreenNavigationPath& path,
                                         std::shared_ptr<TransitionDialogView> transition) {
    auto factory = factoryOf(path.destination);
    if (!factory) {
        logger.error("There is no screen {} to go to", path.destination);
        return;
    }
    _next = {path, std::move(transition), std::move(factory), platform::Clock::current().sinceStart()};
    if (!_current)
        begin();
}

void ScreenNavigationContext::begin() {
    _current = std::exchange(_next, std::nullopt);
    if (IAutoProfiler* profiler = IAutoProfiler::instance())
        profiler->startProfile(_current->path.destination, AutoProfilerEnum::LOADING_TIME);
    if (const auto& loader = _current->factory->loader())
        loader->beforeLoad();
    if (const auto transition = _current->transition) {
        _mainViewManager->dialogManager().openDialogInFront(transition);
        transition->callWhenInitialized(bound(this, [this, &dialog = *transition] {
            dialog.transitionIn(bound<&ScreenNavigationContext::loadScreen>(this));
        }));
    } else {
        _mainViewManager->exitCurrentScreen();
        loadScreen();
    }
}

void ScreenNavigationContext::loadScreen() {
    if (_currentLoader)
        _currentLoader->unload();
    _current->factory->createScreen(_current->path, bound<&ScreenNavigationContext::onScreenComplete>(this));
}

void ScreenNavigationContext::onScreenComplete(std::shared_ptr<ScreenView> screen) {
    if (_currentLoader)
        _currentLoader->afterUnload();
    _currentLoader = _current->factory->loader();
    _currentScreenKey = valueOf(_templates, _current->path.destination);
    const platform::Callback<void()> show = bound(this, [this, screen] {
        _mainViewManager->addScreen(screen);
        screen->callWhenInitialized(bound(this, [this, screen] { enter(screen); }));
    });
    if (_current->transition)
        _current->transition->transitionOut(show);
    else
        show();
}

void ScreenNavigationContext::enter(const std::shared_ptr<ScreenView>& screen) {
    _mainViewManager->enterScreen(screen);
    if (IAutoProfiler* profiler = IAutoProfiler::instance())
        profiler->stopProfile(screen->name(), AutoProfilerEnum::LOADING_TIME);
    signalScreenEntered.dispatch(screen->name(), platform::Clock::current().sinceStart() - _current->startTime);
    _current.reset();
    if (_next)
        begin();
}

void ScreenNavigationContext::justUnloadScreen() {
    _mainViewManager->exitCurrentScreen();
    if (_currentLoader)
        _currentLoader->unload();
}

void ScreenNavigationContext::addCachedLoadingView(const std::string& name,
                                                   std::shared_ptr<TransitionDialogView> view) {
    _cachedLoadingViews[name] = std::move(view);
}

std::shared_ptr<TransitionDialogView> ScreenNavigationContext::getCachedLoadingView(const std::string& name) const {
    return valueOf(_cachedLoadingViews, name);
}

} // namespace sorbel
