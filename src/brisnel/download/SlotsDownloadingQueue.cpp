#include "brisnel/download/SlotsDownloadingQueue.h"

#include "platform/core/Find.h"
#include "platform/core/Log.h"

namespace brisnel {

void SlotsDownloadingQueue::initialize() {
    _isInitialized = true;
    for (const auto& [suiteId, suite] : _playerStats->suiteById())
        for (const auto& slot : suite->slots)
            add(*slot, *suite);
}

void SlotsDownloadingQueue::add(const SlotModel& slot, const SuiteProgressModel& suite) {
    const Queue queue = _queues[slot.id] = create<ResourceDownloadQueue>();
    queue->setQueueId(slot.id);
    queue->suiteID = suite.id;
    for (const std::string& pack : slot.requiredPacks)
        queue->addPack(pack);
    if (queue->isComplete())
        return;
    const auto newest = suite.getRecentProgressUnlockedSlot();
    // Most probably the player goes on where the last new machine is.
    if (newest.get() == &slot && _playerStats->hasSuiteProgress(suite.id) &&
        _playerStats->getLatestSuiteUnlocked() == suite.id)
        _order.push_front(queue);
    else
        _order.push_back(queue);
}

void SlotsDownloadingQueue::startQueue() {
    if (!_isInitialized)
        initialize();
    if (_isRunning)
        return;
    _isPaused = false;
    downloadNext();
}

void SlotsDownloadingQueue::downloadNext() {
    while (!_isPaused && !_order.empty()) {
        const Queue queue = std::move(_order.front());
        _order.pop_front();
        const bool isHere = queue->suiteID == _lobby->currentLocation();
        if (isHere && queue->isComplete())
            continue;
        _isRunning = isHere && isWanted(*queue);
        _currentSlotId = _isRunning ? queue->queueId() : "";
        if (_isRunning) {
            logInfo("Processing slot : {}", _currentSlotId);
            queue->signalComplete.addOnce(bound<&SlotsDownloadingQueue::downloadNext>(this));
            queue->startDownload();
        } else {
            _order.push_back(queue);
        }
        return;
    }
}

bool SlotsDownloadingQueue::isWanted(const ResourceDownloadQueue& queue) const {
    const auto suite = _playerStats->getSuiteProgress(queue.suiteID);
    const auto slot = _playerStats->getSlot(queue.queueId());
    return slot->isUnlocked() || slot == suite->getRecentProgressUnlockedSlot() ||
           slot == suite->getNextSlotToBeUnlocked();
}

SlotsDownloadingQueue::Queue SlotsDownloadingQueue::startAndGetSlotDownloadingQueue(const std::string& slotId) {
    const Queue queue = getResourceDownloadQue(slotId);
    if (!queue || slotId == _currentSlotId)
        return queue;
    _isPaused = true;
    _isRunning = false;
    std::erase(_order, queue);
    queue->startDownload();
    return queue;
}

SlotsDownloadingQueue::Queue SlotsDownloadingQueue::getResourceDownloadQue(const std::string& slotId) const {
    return valueIn(_queues, slotId);
}

} // namespace brisnel
