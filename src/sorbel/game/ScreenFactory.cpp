/*
 * Prepares and builds a screen in two steps: load maps the path in the injector and runs the
 * loader, if there is one, and createScreen then makes the layers and unmaps the path. The loader
 * is made once, in the constructor, and serves every later load.
 */
#include "sorbel/game/ScreenFactory.h"

#include "platform/runtime/Error.h"

#include <fmt/format.h>

namespace sorbel {

ScreenFactory::ScreenFactory(std::shared_ptr<Injector> injector, std::string screenKey, ScreenClasses classes)
    : _injector(std::move(injector)), _classes(classes) {
    if (!classes.loader)
        return;
    _loader = std::dynamic_pointer_cast<ScreenLoader>(_injector->make(*classes.loader));
    if (!_loader)
        throw Error(fmt::format("{}, which is to load the screen {}, is not a ScreenLoader", classes.loader->name(),
                                screenKey));
    _loader->init(std::move(screenKey));
}

void ScreenFactory::load(const ScreenNavigationPath& path, Callback<void()> onComplete) {
    // Mapped before anything else, so that the loader and the layers can be given it.
    _injector->mapValue(std::make_shared<ScreenNavigationPath>(path));
    if (!_loader) {
        // Without a loader, the callback runs before load returns.
        onComplete();
        return;
    }
    // Set before loading starts, so that a load that ends at once still finds its callback.
    _loader->onLoadComplete(std::move(onComplete));
    _loader->load();
}

std::shared_ptr<ScreenView> ScreenFactory::createScreen(const std::string& name) {
    const auto content = makeLayer(_classes.contentLayer);
    auto screen = create<ScreenView>(name, content, makeLayer(_classes.uiLayer));
    // Only after both layers are made, as either may ask for the path.
    forgetPath();
    return screen;
}

std::shared_ptr<ScreenLayerView> ScreenFactory::makeLayer(const Class* layerClass) {
    // Gives null both for a layer that isn't set and for a class that is no ScreenLayerView.
    return layerClass ? std::dynamic_pointer_cast<ScreenLayerView>(_injector->make(*layerClass)) : nullptr;
}

} // namespace sorbel
