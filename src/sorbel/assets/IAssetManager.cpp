#include "sorbel/assets/IAssetManager.h"

#include "platform/runtime/Loop.h"

namespace sorbel {

void IAssetManager::announce(IAssetPack& pack) {
    pack.loadedSignal.add(bound<&IAssetManager::onLoaded>(this));
    pack.unloadingSignal.add(bound<&IAssetManager::onUnloading>(this));
}

// What one listener can't read is not to keep the others from the pack.

void IAssetManager::onLoaded(IAssetPack& pack) {
    _loadedPacks.push_back(&pack);
    Loop::current().guard([&] { packLoaded.dispatch(pack); });
}

void IAssetManager::onUnloading(IAssetPack& pack) {
    std::erase(_loadedPacks, &pack);
    Loop::current().guard([&] { packUnloading.dispatch(pack); });
}

} // namespace sorbel
