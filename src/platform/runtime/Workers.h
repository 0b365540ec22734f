#pragma once

#include <condition_variable>
#include <functional>
#include <mutex>
#include <queue>
#include <thread>
#include <vector>

namespace platform {

/// Threads that take work from one queue. Work that has not begun when they end is dropped. Those that the system
/// refuses are made later; while there is none at all, work is done at once by whoever adds it.
class Workers {
public:
    explicit Workers(unsigned count) : _count(count) {}
    ~Workers();

    void add(std::function<void()> work);

private:
    void makeThreads();
    void run();

    const unsigned _count;
    std::mutex _mutex;
    std::condition_variable _hasWork;
    std::queue<std::function<void()>> _queue;
    bool _isEnding = false;
    std::vector<std::thread> _threads;
};

} // namespace platform
