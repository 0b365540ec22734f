#pragma once

#include "sorbel/assets/IAssetPack.h"

namespace sorbel {

/// Knows every asset pack, and loads them one at a time.
class IAssetManager : public Described<IAssetManager, Object> {
public:
    /// Throws when there is no such pack.
    virtual std::shared_ptr<IAssetPack> assetPack(std::string_view name) = 0;
    /// Has the pack load when its turn comes, which may be at once. Every call holds the pack once for its caller, from
    /// now on and however the load ends; he gives it back with release(). A PackHold does all that.
    virtual void enqueuePack(const std::shared_ptr<IAssetPack>& pack) = 0;
    /// Newer versions of packs that are here, still to be downloaded. The next start chooses them.
    virtual std::vector<std::shared_ptr<IAssetPack>> updates() const { return {}; }
    /// The asset of that name in the pack, or without a pack's name in any. Throws when there is none.
    virtual std::shared_ptr<Asset> asset(std::string_view assetName, std::string_view packName = {}) = 0;

    /// What some pack has brought, such as texts, can be used from the one signal to the other.
    IAssetPack::PackSignal packLoaded;
    IAssetPack::PackSignal packUnloading;
    /// Those that the first signal has told of, and the second not yet.
    const std::vector<IAssetPack*>& loadedPacks() const { return _loadedPacks; }

protected:
    /// Has the signals tell of the pack.
    void announce(IAssetPack& pack);

private:
    void onLoaded(IAssetPack& pack);
    void onUnloading(IAssetPack& pack);

    std::vector<IAssetPack*> _loadedPacks;
};

} // namespace sorbel
