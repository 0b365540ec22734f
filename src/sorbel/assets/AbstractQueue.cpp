/*
 * Feeds packs to the subclass through processPack() and goes on when it reports back. packLoaded()
 * starts the next pack, or calls onComplete() once neither waiting nor postponed packs are left.
 */
#include "sorbel/assets/AbstractQueue.h"

#include <algorithm>

namespace sorbel {

void AbstractQueue::enqueuePack(const std::shared_ptr<IAssetPack>& pack) {
    if (!isValid(*pack) || _postponed.contains(pack.get()) || std::ranges::find(_packsQueue, pack) != _packsQueue.end())
        return;
    if (std::ranges::find(_allPacks, pack) == _allPacks.end())
        _allPacks.push_back(pack);
    _packsQueue.push_back(pack);
    if (_startMode == Start::automatic && !_isActive)
        start();
}

void AbstractQueue::start() {
    if (_packsQueue.empty())
        return;
    _isActive = true;
    const auto pack = std::move(_packsQueue.front());
    // Taken out before the work begins, as processPack() may change the queue.
    _packsQueue.pop_front();
    processPack(pack);
}

void AbstractQueue::packLoaded(IAssetPack& pack) {
    // The end of a postponed pack must not start another beside the one being worked on.
    if (_postponed.erase(&pack) > 0 && _isActive)
        return;
    _isActive = !_packsQueue.empty();
    if (_isActive)
        start();
    else if (_postponed.empty())
        onComplete();
}

void AbstractQueue::repeat(const std::shared_ptr<IAssetPack>& pack) {
    if (_postponed.contains(pack.get()))
        return processPack(pack);
    _packsQueue.push_front(pack);
    start();
}

void AbstractQueue::putBack(const std::shared_ptr<IAssetPack>& pack) {
    // If the pack was postponed, the queue's other work goes on; otherwise the queue is idle now.
    if (_postponed.erase(pack.get()) == 0)
        _isActive = false;
    _packsQueue.push_front(pack);
}

void AbstractQueue::postpone(IAssetPack& pack) {
    if (!_postponed.insert(&pack).second)
        return;
    // Whoever has asked for it again hears of its end, too.
    std::erase_if(_packsQueue, [&](const auto& waiting) { return waiting.get() == &pack; });
    // start() returns at once on an empty queue, so the flag has to be right before it.
    _isActive = !_packsQueue.empty();
    start();
}

} // namespace sorbel
