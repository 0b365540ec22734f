/*
 * Takes packs through their load by listening to their signals. Each request leaves a hold with
 * its caller, while processPack() takes another for the queue itself. Success and failure both end
 * in packLoaded(), which gives back only the queue's hold.
 */
#include "sorbel/assets/LoadingQueue.h"

namespace sorbel {

void LoadingQueue::enqueuePack(const std::shared_ptr<IAssetPack>& pack) {
    pack->retain();
    AbstractQueue::enqueuePack(pack);
}

void LoadingQueue::processPack(const std::shared_ptr<IAssetPack>& pack) {
    // Calls the base directly, as the override would release a hold that was never taken here.
    if (pack->retainCount() == 0) {
        AbstractQueue::packLoaded(*pack);
        return;
    }
    // Those who asked for it may let go while it loads.
    pack->retain();
    // Connected before loadPackage(), so that an end within that call is heard too.
    pack->downloadingProgressSignal.add(bound<&LoadingQueue::onProgress>(this));
    pack->downloadFailedSignal.add(bound<&LoadingQueue::postpone>(this));
    pack->heldUpSignal.add(bound<&LoadingQueue::postpone>(this));
    pack->loadingSuccessSignal.add(bound<&LoadingQueue::packLoaded>(this));
    pack->loadingFailureSignal.add(bound<&LoadingQueue::packFailed>(this));
    pack->loadPackage();
    // While its pictures are on their way to the GPU, others can be read.
    if (pack->status() == AssetPackStatus::loading)
        postpone(*pack);
}

void LoadingQueue::packLoaded(IAssetPack& pack) {
    pack.downloadingProgressSignal.remove(bound<&LoadingQueue::onProgress>(this));
    pack.downloadFailedSignal.remove(bound<&LoadingQueue::postpone>(this));
    pack.heldUpSignal.remove(bound<&LoadingQueue::postpone>(this));
    pack.loadingSuccessSignal.remove(bound<&LoadingQueue::packLoaded>(this));
    pack.loadingFailureSignal.remove(bound<&LoadingQueue::packFailed>(this));
    // May be the last hold, and so unload the pack.
    pack.release();
    AbstractQueue::packLoaded(pack);
}

void LoadingQueue::packFailed(IAssetPack& pack) {
    assetSignal.dispatch(AssetSignalType::downloadFailed, pack);
    packLoaded(pack);
}

} // namespace sorbel
