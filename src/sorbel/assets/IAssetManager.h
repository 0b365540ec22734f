#pragma once

#include "sorbel/assets/IAssetPack.h"

namespace sorbel {

/// Knows every asset pack, and loads them one at a time.
class IAssetManager {
public:
    virtual ~IAssetManager() = default;

    /// Throws when there is no such pack.
    virtual std::shared_ptr<IAssetPack> assetPack(std::string_view name) = 0;
    /// Has the pack load when its turn comes, held once more for this load. False when it is loading or waiting
    /// already: then nothing holds it for the caller. Whoever only needs one pack uses a PackHold.
    virtual bool enqueuePack(const std::shared_ptr<IAssetPack>& pack) = 0;
    /// The asset of that name in the pack, or without a pack's name in any. Throws when there is none.
    virtual std::shared_ptr<IAsset> asset(std::string_view assetName, std::string_view packName = {}) = 0;
};

} // namespace sorbel
