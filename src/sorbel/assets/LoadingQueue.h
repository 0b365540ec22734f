#pragma once

#include "sorbel/assets/AbstractQueue.h"

namespace sorbel {

enum class AssetSignalType { downloadFailed, downloadProgress };

/// Loads packs. Each request holds its pack at once, for the one who made it; a pack that nobody holds any more when
/// its turn comes is passed over.
class LoadingQueue : public Described<LoadingQueue, AbstractQueue> {
public:
    LoadingQueue() : Described(Start::automatic) {}

    void enqueuePack(const std::shared_ptr<IAssetPack>& pack) override;

    /// Tells of the pack whose turn it is.
    Signal<AssetSignalType, IAssetPack&> assetSignal;

protected:
    /// Whoever asks for a pack that is loading hears of the end of that load.
    bool isValid(const IAssetPack& pack) const override { return pack.status() != AssetPackStatus::loading; }
    void processPack(const std::shared_ptr<IAssetPack>& pack) override;
    void packLoaded(IAssetPack& pack) override;
    /// The others are not kept waiting.
    void packFailed(IAssetPack& pack) override;

private:
    void onProgress(IAssetPack& pack) { assetSignal.dispatch(AssetSignalType::downloadProgress, pack); }
};

} // namespace sorbel
