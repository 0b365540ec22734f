/*
 * Decides what follows when a pack fails, and keeps count of whether a queue is at work. A queue
 * that somebody waits for repeats the pack or alerts the player, one that nobody waits for puts it
 * back. ResourceDownloadQueue wraps these steps to keep _isRunning right, which
 * SlotsDownloadingQueue relies on when it picks the next queue.
 */
#include "brisnel/download/ResourceDownloadQueue.h"

#include "platform/core/Log.h"

namespace brisnel {

void tellOfFailedDownload(IAssetPack& pack, ErrorHandlingService& errors) {
    constexpr int attemptsBeforeAlert = 3;
    // Alerts at the 3rd, 6th and 9th failure, not at those in between.
    if (pack.failedDownloads() % attemptsBeforeAlert != 0)
        return;
    const auto held = std::static_pointer_cast<IAssetPack>(pack.shared_from_this());
    errors.displayNetworkError(
        "The pack " + pack.name() + " can't be downloaded", [held] { held->downloadPackage(); }, &pack);
    const auto withdraw = bound(&errors, [&errors](const IAssetPack& moving) { errors.withdraw(moving); });
    pack.downloadingProgressSignal.addOnce(withdraw);
    pack.signalAvailable.addOnce(withdraw);
}

void AutomaticRetryDownloadQueue::packFailed(IAssetPack& failed) {
    const auto pack = std::static_pointer_cast<IAssetPack>(failed.shared_from_this());
    if (!isAwaited)
        return putBack(pack);
    const auto [known, isFirst] = _retries.emplace(pack->name(), 0);
    // The first failure counts as 0, so failures one to three are repeated at once and the fourth,
    // with 3 retries, brings the alert. The count is not reset, so later failures alert again each
    // time.
    const int retries = isFirst ? 0 : ++known->second;
    if (retries <= NUM_TIMES_TO_RETRY)
        return repeat(pack);
    logWarn("Got error trying to asset pack: {}, giving up after {} retries", pack->name(), retries);
    _errors->displayNotEnoughSpaceError(pack->downloadSize(), [self = sharedFrom(this), pack] { self->repeat(pack); });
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
        return goOn();
    _isRunning = true;
    // With nothing to fetch, no pack would report its end, so the queue is completed from here.
    if (isComplete())
        onComplete();
    else
        start();
}

void ResourceDownloadQueue::onComplete() {
    // Comes before the base class tells of the end: downloadNext listens there and would stop at a
    // queue that still seems to run.
    _isRunning = false;
    isAwaited = false;
    Described::onComplete();
}

void ResourceDownloadQueue::packFailed(IAssetPack& pack) {
    _isRunning = isAwaited;
    Described::packFailed(pack);
}

void ResourceDownloadQueue::downloadFailed(IAssetPack& pack) {
    Described::downloadFailed(pack);
    if (isAwaited)
        tellOfFailedDownload(pack, errors());
}

} // namespace brisnel
