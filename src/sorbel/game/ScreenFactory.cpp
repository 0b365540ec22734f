#include "sorbel/game/ScreenFactory.h"

namespace sorbel {

ScreenFactory::ScreenFactory(std::shared_ptr<platform::Injector> injector, std::string screenKey, ScreenClasses classes)
    : _injector(std::move(injector)), _classes(classes) {
    if (!classes.loader)
        return;
    _loader = std::dynamic_pointer_cast<ScreenLoader>(_injector->make(*classes.loader));
    _loader->init(std::move(screenKey));
}

void ScreenFactory::createScreen(const ScreenNavigationPath& path, Callback onComplete) {
    _injector->mapValue(std::make_shared<ScreenNavigationPath>(path));
    const platform::Callback<void()> build =
        platform::bound(this, [this, name = path.destination, onComplete = std::move(onComplete)] {
            const auto screen = buildScreen(name);
            _injector->unmap<ScreenNavigationPath>();
            onComplete(screen);
        });
    if (!_loader) {
        build();
        return;
    }
    _loader->onLoadComplete(build);
    _loader->load();
}

std::shared_ptr<ScreenView> ScreenFactory::buildScreen(const std::string& name) {
    const auto content = makeLayer(_classes.contentLayer);
    return platform::create<ScreenView>(name, content, makeLayer(_classes.uiLayer));
}

std::shared_ptr<ScreenLayerView> ScreenFactory::makeLayer(const platform::Class* layerClass) {
    return layerClass ? std::dynamic_pointer_cast<ScreenLayerView>(_injector->make(*layerClass)) : nullptr;
}

} // namespace sorbel
