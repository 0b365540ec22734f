#pragma once

#include "platform/context/Bus.h"

#include <functional>
#include <set>
#include <string>

namespace brisnel {

/// Waits for several tasks at once: whenever one is completed and none is pending, it calls onComplete.
class Barrier : public std::enable_shared_from_this<Barrier> {
public:
    std::function<void()> onComplete;

    void addPendingTask(const std::string& key) { _pending.insert(key); }
    void completePendingTask(const std::string& key) {
        _pending.erase(key);
        if (_pending.empty() && onComplete)
            onComplete();
    }
    /// The next event of that type is a task. It keeps the barrier, which so needs no other owner.
    void waitFor(EventType type, Bus& bus) {
        addPendingTask(type.text());
        bus.addOnce(type, [barrier = shared_from_this(), key = type.text()] { barrier->completePendingTask(key); });
    }
    std::size_t remainingTaskCount() const { return _pending.size(); }

private:
    std::set<std::string> _pending;
};

} // namespace brisnel
