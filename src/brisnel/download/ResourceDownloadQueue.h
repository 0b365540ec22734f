#pragma once

#include "brisnel/error/ErrorHandlingService.h"
#include "platform/context/Injector.h"
#include "proto/BrisnelConfig.h"
#include "sorbel/assets/DownloadingQueue.h"
#include "sorbel/assets/IAssetManager.h"

#include <map>

namespace brisnel {

/// Tells the player of a pack that doesn't come. It goes on trying by itself, so the first failures may be a moment's
/// trouble, and the alert goes as soon as something moves.
void tellOfFailedDownload(IAssetPack& pack, ErrorHandlingService& errors);

/// Downloads packs one after the other. One that finds no room on the disk is tried again at once a few times, and
/// after that whenever the player wants it. If nobody waits for it, nobody hears of that, and it is for the next start.
class AutomaticRetryDownloadQueue : public Described<AutomaticRetryDownloadQueue, DownloadingQueue> {
public:
    static constexpr int NUM_TIMES_TO_RETRY = 2;

    AutomaticRetryDownloadQueue() : Described(Start::manual) {}

protected:
    void packFailed(IAssetPack& pack) override;
    ErrorHandlingService& errors() const { return *_errors; }

private:
    Shared<ErrorHandlingService> _errors;
    /// How often each pack has been tried again.
    std::map<std::string, int> _retries;
};

/// Downloads what a part of the game needs: a machine, a lobby, or the start.
class ResourceDownloadQueue : public Described<ResourceDownloadQueue, AutomaticRetryDownloadQueue> {
public:
    /// Takes the resources that are packs and not there yet.
    void addResources(const std::vector<proto::Resource>& resources);
    /// There may be no such pack, which the log tells: the others are worth having all the same.
    void addPack(const std::string& name);

    /// Ends with signalComplete, possibly before it returns. While the queue is at work, it only goes on if it has
    /// stood back.
    void startDownload();
    bool isRunning() const { return _isRunning; }

protected:
    void onComplete() override;
    void packFailed(IAssetPack& pack) override;
    void downloadFailed(IAssetPack& pack) override;

private:
    Shared<IAssetManager> _assetManager;
    bool _isRunning = false;
};

} // namespace brisnel
