#include "brisnel/download/ResourceDownloadQueue.h"

#include "platform/core/Log.h"

namespace brisnel {

void tellOfFailedDownload(IAssetPack& pack, ErrorHandlingService& errors) {
    constexpr int attemptsBeforeAlert = 3;
    if (pack.failedDownloads() % attemptsBeforeAlert != 0)
        return;
    errors.displayNetworkError("The pack " + pack.name() + " can't be downloaded", {}, &pack);
    pack.signalAvailable.addOnce(bound(&errors, [&errors](const IAssetPack& arrived) { errors.withdraw(arrived); }));
}

void AutomaticRetryDownloadQueue::packFailed(IAssetPack& failed) {
    const auto pack = std::static_pointer_cast<IAssetPack>(failed.shared_from_this());
    const auto [known, isFirst] = _retries.emplace(pack->name(), 0);
    const int retries = isFirst ? 0 : ++known->second;
    if (retries <= NUM_TIMES_TO_RETRY) {
        repeat(pack);
        return;
    }
    const auto self = sharedFrom(this);
    _errors->displayNetworkError(
        fmt::format("Got error trying to asset pack: {}, giving up after {} retries", pack->name(), retries),
        [self, pack] { self->repeat(pack); });
}

void ResourceDownloadQueue::addResources(const std::vector<proto::Resource>& resources) {
    for (const proto::Resource& resource : resources)
        if (*resource.type == "pak")
            addPack(resource.name);
}

void ResourceDownloadQueue::addPack(const std::string& name) {
    try {
        enqueuePack(_assetManager->assetPack(name));
    } catch (const std::exception& error) {
        logWarn("{} can't be downloaded: {}", name, error.what());
    }
}

void ResourceDownloadQueue::startDownload() {
    if (_isRunning)
        return;
    _isRunning = true;
    if (isComplete())
        onComplete();
    else
        start();
}

void ResourceDownloadQueue::onComplete() {
    _isRunning = false;
    isAwaited = false;
    Described::onComplete();
}

void ResourceDownloadQueue::downloadFailed(IAssetPack& pack) {
    Described::downloadFailed(pack);
    if (isAwaited)
        tellOfFailedDownload(pack, errors());
}

} // namespace brisnel
