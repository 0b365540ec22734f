#pragma once

#include <condition_variable>
#include <functional>
#include <mutex>
#include <queue>
#include <thread>
#include <vector>

namespace platform {

/// Threads that take work from one queue. Work that has not begun when they end is dropped.
class Workers {
public:
    explicit Workers(unsigned count);
    ~Workers();

    void add(std::function<void()> work);

private:
    void run();

    std::mutex _mutex;
    std::condition_variable _hasWork;
    std::queue<std::function<void()>> _queue;
    bool _isEnding = false;
    std::vector<std::thread> _threads;
};

} // namespace platform
