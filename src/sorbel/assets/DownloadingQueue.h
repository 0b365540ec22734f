#pragma once

#include "sorbel/assets/AbstractQueue.h"

namespace sorbel {

/// Downloads packs, and tells how far all of them are.
class DownloadingQueue : public Described<DownloadingQueue, AbstractQueue> {
public:
    using Described::Described;

    /// Whether the player waits for it, and so is told when it can't go on.
    bool isAwaited = false;

    /// Whether nothing that waits has still to be downloaded.
    bool isComplete() const;

    /// Leaves the network to others. What it has begun goes on with goOn().
    void standBack();
    void goOn();

    /// From 0 to 1, in bytes over all packs that the queue ever took. Never goes back.
    double progress();
    Signal<double> signalProgress;
    Signal<> signalComplete;

protected:
    bool isValid(const IAssetPack& pack) const override { return pack.status() <= AssetPackStatus::downloading; }
    void processPack(const std::shared_ptr<IAssetPack>& pack) override;
    void onComplete() override { signalComplete.dispatch(); }
    /// An attempt has failed. The pack goes on trying by itself, and others take their turn.
    virtual void downloadFailed(IAssetPack& pack);

private:
    void leaveOut(IAssetPack& pack);
    void onProgress() { signalProgress.dispatch(progress()); }
    void onAvailable(IAssetPack& pack);
    void onFailed(IAssetPack& pack);
    void stopListening(IAssetPack& pack);

    double _progress = 0;
};

} // namespace sorbel
