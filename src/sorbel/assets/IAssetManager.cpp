#include "sorbel/assets/IAssetManager.h"

#include "platform/runtime/Loop.h"

namespace sorbel {

void IAssetManager::announce(IAssetPack& pack) {
    // What one listener can't read is not to keep the others from the pack.
    pack.loadedSignal.add([this](IAssetPack& loaded) { _loadedPacks.push_back(&loaded); });
    pack.unloadingSignal.add([this](IAssetPack& leaving) { std::erase(_loadedPacks, &leaving); });
    const auto passOn = [](IAssetPack::PackSignal& signal) {
        return [&signal](IAssetPack& subject) { platform::Loop::current().guard([&] { signal.dispatch(subject); }); };
    };
    pack.loadedSignal.add(passOn(packLoaded));
    pack.unloadingSignal.add(passOn(packUnloading));
}

} // namespace sorbel
