#pragma once

#include "sorbel/assets/AbstractQueue.h"

namespace sorbel {

/// Downloads packs, and tells how far all of them are.
class DownloadingQueue : public Described<DownloadingQueue, AbstractQueue> {
public:
    using Described::Described;

    /// Whether nothing that waits has still to be downloaded.
    bool isComplete() const;

    /// From 0 to 1, over all packs that the queue ever took.
    Signal<double> signalProgress;
    Signal<> signalComplete;

protected:
    bool isValid(const IAssetPack& pack) const override { return pack.status() == AssetPackStatus::remote; }
    void processPack(const std::shared_ptr<IAssetPack>& pack) override;
    void packLoaded(IAssetPack& pack) override;
    void onComplete() override { signalComplete.dispatch(); }
    /// An attempt has failed. The pack goes on trying by itself, and others take their turn.
    virtual void downloadFailed(IAssetPack& pack) { postpone(pack); }

private:
    void onProgress(IAssetPack& pack);
    void onAvailable(IAssetPack& pack);
    void onFailed(IAssetPack& pack);
    void stopListening(IAssetPack& pack);

    std::size_t _loadedPackCount = 0;
};

} // namespace sorbel
