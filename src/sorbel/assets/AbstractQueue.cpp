#include "sorbel/assets/AbstractQueue.h"

#include <algorithm>

namespace sorbel {

void AbstractQueue::enqueuePack(const std::shared_ptr<IAssetPack>& pack) {
    if (!isValid(*pack) || std::ranges::find(_packsQueue, pack) != _packsQueue.end())
        return;
    ++_totalPacks;
    _packsQueue.push_back(pack);
    if (_startMode == Start::automatic && !_isActive)
        start();
}

void AbstractQueue::start() {
    if (_packsQueue.empty())
        return;
    _isActive = true;
    const auto pack = std::move(_packsQueue.front());
    _packsQueue.pop_front();
    processPack(pack);
}

void AbstractQueue::packLoaded(IAssetPack&) {
    _isActive = !_packsQueue.empty();
    if (_isActive)
        start();
    else
        onComplete();
}

} // namespace sorbel
