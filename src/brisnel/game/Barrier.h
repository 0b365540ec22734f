#pragma once

#include <functional>
#include <set>
#include <string>

namespace brisnel {

/// Waits for several tasks at once: whenever one is completed and none is pending, it calls onComplete.
class Barrier {
public:
    std::function<void()> onComplete;

    void addPendingTask(const std::string& key) { _pending.insert(key); }
    void completePendingTask(const std::string& key) {
        _pending.erase(key);
        if (_pending.empty() && onComplete)
            onComplete();
    }
    std::size_t remainingTaskCount() const { return _pending.size(); }

private:
    std::set<std::string> _pending;
};

} // namespace brisnel
