/*
 * Keeps one download queue for each machine and one for updates, and runs at most one of its own
 * choice in the background. startQueue builds the queues on first use, wakes those that stood back
 * and picks the next. standBack silences the others while the player waits, and no new background
 * queue begins until startQueue is called again. The end of a background queue leads back to
 * downloadNext.
 */
#include "brisnel/download/SlotsDownloadingQueue.h"

#include "platform/core/Find.h"
#include "platform/core/Log.h"

namespace brisnel {

/// Beside the ids of the machines.
constexpr const char* updates = "updates";

void SlotsDownloadingQueue::initialize() {
    const auto addQueue = [this](const std::string& id) {
        const Queue queue = _queues[id] = create<ResourceDownloadQueue>();
        queue->setQueueId(id);
        return queue;
    };
    for (const auto& [suiteId, suite] : _playerStats->suiteById())
        for (const auto& slot : suite->slots) {
            const Queue queue = addQueue(slot->id);
            for (const std::string& pack : slot->requiredPacks)
                queue->addPack(pack);
        }
    const Queue queue = addQueue(updates);
    for (const auto& pack : Shared<IAssetManager>()->updates())
        queue->enqueuePack(pack);
}

void SlotsDownloadingQueue::startQueue() {
    if (_queues.empty())
        initialize();
    // Cleared first, as downloadNext does nothing while it is set.
    _isPaused = false;
    for (const auto& [id, queue] : _queues)
        if (queue->isRunning())
            queue->goOn();
    downloadNext();
}

void SlotsDownloadingQueue::standBack(const Queue& awaited) {
    // If the player waits for the very queue that runs in the background, nothing is paused by
    // this call. An earlier pause stays.
    _isPaused |= awaited != _current;
    for (const auto& [id, queue] : _queues)
        if (queue->isRunning() && queue != awaited)
            queue->standBack();
}

void SlotsDownloadingQueue::downloadNext() {
    if (_isPaused || (_current && _current->isRunning()))
        return;
    _current = next();
    if (!_current)
        return;
    logInfo("Processing slot : {}", _current->queueId());
    // Listens before the start, because a queue can complete before startDownload returns;
    // downloadNext then runs within this call.
    _current->signalComplete.addOnce(bound<&SlotsDownloadingQueue::downloadNext>(this));
    _current->startDownload();
}

SlotsDownloadingQueue::Queue SlotsDownloadingQueue::next() const {
    // Also takes an empty slot, as there may be no recent or no next machine.
    const auto isMissing = [this](const std::shared_ptr<SlotModel>& slot) {
        const Queue queue = slot ? getResourceDownloadQue(slot->id) : nullptr;
        return queue && !queue->isRunning() && !queue->isComplete();
    };
    if (const auto suite = _playerStats->getSuiteProgress(_lobby->currentLocation())) {
        // Most probably the player goes on where the last new machine is.
        std::vector wanted{suite->getRecentProgressUnlockedSlot()};
        // With C as the recent machine, A, B and C unlocked and D next, the order is C, A, B, C,
        // D. Duplicates do no harm, since the first match wins.
        std::ranges::copy_if(suite->slots, std::back_inserter(wanted), &SlotModel::isUnlocked);
        wanted.push_back(suite->getNextSlotToBeUnlocked());
        if (const auto found = std::ranges::find_if(wanted, isMissing); found != wanted.end())
            return getResourceDownloadQue((*found)->id);
    }
    const Queue newer = getResourceDownloadQue(updates);
    return newer->isComplete() ? nullptr : newer;
}

SlotsDownloadingQueue::Queue SlotsDownloadingQueue::startAndGetSlotDownloadingQueue(const std::string& slotId) {
    const Queue queue = getResourceDownloadQue(slotId);
    if (!queue)
        return nullptr;
    // The others go quiet before this one starts. If it had stood back itself, startDownload makes
    // it go on.
    standBack(queue);
    queue->startDownload();
    return queue;
}

SlotsDownloadingQueue::Queue SlotsDownloadingQueue::getResourceDownloadQue(const std::string& slotId) const {
    return valueIn(_queues, slotId);
}

} // namespace brisnel
