#include "sorbel/assets/DownloadingQueue.h"

#include <algorithm>

namespace sorbel {

bool DownloadingQueue::isComplete() const {
    return std::ranges::none_of(_packsQueue, [this](const auto& pack) { return isValid(*pack); });
}

void DownloadingQueue::processPack(const std::shared_ptr<IAssetPack>& pack) {
    // It may have been downloaded meanwhile.
    if (!isValid(*pack)) {
        packLoaded(*pack);
        return;
    }
    pack->signalAvailable.add(bound<&DownloadingQueue::onAvailable>(this));
    pack->downloadFailedSignal.add(bound<&DownloadingQueue::downloadFailed>(this));
    pack->loadingFailureSignal.add(bound<&DownloadingQueue::onFailed>(this));
    pack->downloadingProgressSignal.add(bound<&DownloadingQueue::onProgress>(this));
    pack->downloadPackage();
}

void DownloadingQueue::packLoaded(IAssetPack& pack) {
    ++_loadedPackCount;
    AbstractQueue::packLoaded(pack);
}

void DownloadingQueue::onProgress(IAssetPack& pack) {
    signalProgress.dispatch((static_cast<double>(_loadedPackCount) + pack.progress()) /
                            static_cast<double>(_totalPacks));
}

void DownloadingQueue::onAvailable(IAssetPack& pack) {
    stopListening(pack);
    packLoaded(pack);
}

void DownloadingQueue::onFailed(IAssetPack& pack) {
    stopListening(pack);
    packFailed(pack);
}

void DownloadingQueue::stopListening(IAssetPack& pack) {
    pack.signalAvailable.remove(bound<&DownloadingQueue::onAvailable>(this));
    pack.downloadFailedSignal.remove(bound<&DownloadingQueue::downloadFailed>(this));
    pack.loadingFailureSignal.remove(bound<&DownloadingQueue::onFailed>(this));
    pack.downloadingProgressSignal.remove(bound<&DownloadingQueue::onProgress>(this));
}

} // namespace sorbel
