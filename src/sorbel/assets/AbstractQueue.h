#pragma once

#include "sorbel/assets/IAssetPack.h"

#include <deque>
#include <set>

namespace sorbel {

/// Works on asset packs one at a time, in the order in which they were asked for. One that has to wait for its server
/// doesn't keep the others waiting.
class AbstractQueue : public Described<AbstractQueue, Object> {
public:
    /// Whether the work begins with the first pack, or with start().
    enum class Start { automatic, manual };

    explicit AbstractQueue(Start mode) : _startMode(mode) {}

    /// Appends the pack, unless it is waiting already or needs no work.
    virtual void enqueuePack(const std::shared_ptr<IAssetPack>& pack);
    /// Takes the first waiting pack, even when another is still being worked on.
    void start();

    /// Whatever the owner knows the queue by.
    const std::string& queueId() const { return _queueId; }
    void setQueueId(std::string id) { _queueId = std::move(id); }

protected:
    virtual bool isValid(const IAssetPack& pack) const = 0;
    /// Does the work, at whose end packLoaded() or packFailed() is called.
    virtual void processPack(const std::shared_ptr<IAssetPack>& pack) = 0;
    /// Takes the next pack.
    virtual void packLoaded(IAssetPack& pack);
    /// The queue stands still until it is started again.
    virtual void packFailed(IAssetPack& pack) { _postponed.erase(&pack); }
    /// Works on a failed pack again, before all others. One that was postponed still doesn't keep them waiting.
    void repeat(const std::shared_ptr<IAssetPack>& pack);
    /// Has a failed pack wait until the queue is started again.
    void putBack(const std::shared_ptr<IAssetPack>& pack);
    /// Takes the next pack, while this one goes on by itself.
    void postpone(IAssetPack& pack);
    virtual void onComplete() {}

    std::deque<std::shared_ptr<IAssetPack>> _packsQueue;
    /// All that were ever accepted, in their order.
    std::vector<std::shared_ptr<IAssetPack>> _allPacks;

private:
    Start _startMode;
    bool _isActive = false;
    std::set<const IAssetPack*> _postponed;
    std::string _queueId;
};

} // namespace sorbel
