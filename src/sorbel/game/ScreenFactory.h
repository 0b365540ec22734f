#pragma once

#include "platform/context/Injector.h"
#include "sorbel/display/view/ScreenView.h"
#include "sorbel/game/ScreenLoader.h"

namespace sorbel {

/// What a screen is made of. Any part may be missing.
struct ScreenClasses {
    const Class* contentLayer = nullptr;
    const Class* uiLayer = nullptr;
    const Class* loader = nullptr;
};

/// Makes a screen each time that it is visited, after its loader has loaded what it needs.
class ScreenFactory : public Described<ScreenFactory, Object> {
public:
    /// Throws when the loader is of another kind.
    ScreenFactory(std::shared_ptr<Injector> injector, std::string screenKey, ScreenClasses classes = {});

    /// None when there is nothing to load.
    const std::shared_ptr<ScreenLoader>& loader() const { return _loader; }

    /// Loads what the screen needs. From now on, whatever is made for it may ask for the path.
    void load(const ScreenNavigationPath& path, Callback<void()> onComplete);
    /// Makes the screen, which ends its need of the path.
    std::shared_ptr<ScreenView> createScreen(const std::string& name);
    /// For a screen that isn't made after all.
    void forgetPath() { _injector->unmap<ScreenNavigationPath>(); }

private:
    std::shared_ptr<ScreenLayerView> makeLayer(const Class* layerClass);

    std::shared_ptr<Injector> _injector;
    ScreenClasses _classes;
    std::shared_ptr<ScreenLoader> _loader;
};

} // namespace sorbel
