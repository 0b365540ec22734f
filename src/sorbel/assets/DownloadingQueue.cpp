/*
 * Takes packs through their downloads by listening to their signals. processPack() connects the
 * listeners, and the end of a pack, good or bad, removes them before the queue moves on; a failed
 * attempt as a rule only postpones the pack. progress() covers _allPacks, which keeps finished
 * packs too.
 */
#include "sorbel/assets/DownloadingQueue.h"

#include <algorithm>

namespace sorbel {

bool DownloadingQueue::isComplete() const {
    return std::ranges::none_of(_packsQueue, [this](const auto& pack) { return isValid(*pack); });
}

void DownloadingQueue::standBack() {
    for (const auto& pack : _allPacks)
        pack->standBack();
}

void DownloadingQueue::goOn() {
    // A pack that stood back keeps the status downloading; the others wait for their turn.
    for (const auto& pack : _allPacks)
        if (pack->status() == AssetPackStatus::downloading)
            pack->downloadPackage();
}

void DownloadingQueue::processPack(const std::shared_ptr<IAssetPack>& pack) {
    // It may have been downloaded meanwhile. Another queue may also be at it: then both hear of its end.
    if (!isValid(*pack)) {
        packLoaded(*pack);
        return;
    }
    pack->signalAvailable.add(bound<&DownloadingQueue::onAvailable>(this));
    pack->downloadFailedSignal.add(bound<&DownloadingQueue::downloadFailed>(this));
    pack->loadingFailureSignal.add(bound<&DownloadingQueue::onFailed>(this));
    pack->downloadingProgressSignal.add(bound<&DownloadingQueue::onProgress>(this));
    // Last, since it signals at once when the files turn out to be there already.
    pack->downloadPackage();
}

double DownloadingQueue::progress() {
    double there = 0, total = 0;
    for (const auto& pack : _allPacks) {
        const auto size = static_cast<double>(pack->downloadSize());
        there += size * pack->progress();
        total += size;
    }
    // Bytes can be lost when a damaged file is fetched anew, and the maximum hides that. Without
    // any bytes to fetch, the result is 1.
    return _progress = std::max(_progress, total > 0 ? there / total : 1);
}

void DownloadingQueue::onAvailable(IAssetPack& pack) {
    stopListening(pack);
    packLoaded(pack);
}

void DownloadingQueue::onFailed(IAssetPack& pack) {
    stopListening(pack);
    packFailed(pack);
}

void DownloadingQueue::downloadFailed(IAssetPack& pack) {
    postpone(pack);
    if (pack.isDamagedAtServer() && !isAwaited)
        leaveOut(pack);
}

/// It is fetched by whoever needs it, or when there is another one.
void DownloadingQueue::leaveOut(IAssetPack& pack) {
    pack.standBack();
    stopListening(pack);
    // Otherwise its missing bytes would hold the progress below 1, and goOn() would start it
    // again.
    std::erase_if(_allPacks, [&](const auto& known) { return known.get() == &pack; });
    packLoaded(pack);
}

void DownloadingQueue::stopListening(IAssetPack& pack) {
    pack.signalAvailable.remove(bound<&DownloadingQueue::onAvailable>(this));
    pack.downloadFailedSignal.remove(bound<&DownloadingQueue::downloadFailed>(this));
    pack.loadingFailureSignal.remove(bound<&DownloadingQueue::onFailed>(this));
    pack.downloadingProgressSignal.remove(bound<&DownloadingQueue::onProgress>(this));
}

} // namespace sorbel
