#include "platform/runtime/Workers.h"

namespace platform {

Workers::Workers(unsigned count) {
    for (unsigned index = 0; index < count; ++index)
        _threads.emplace_back([this] { run(); });
}

Workers::~Workers() {
    {
        const std::lock_guard lock(_mutex);
        _isEnding = true;
    }
    _hasWork.notify_all();
    for (std::thread& thread : _threads)
        thread.join();
}

void Workers::add(std::function<void()> work) {
    {
        const std::lock_guard lock(_mutex);
        _queue.push(std::move(work));
    }
    _hasWork.notify_one();
}

void Workers::run() {
    std::unique_lock lock(_mutex);
    while (true) {
        _hasWork.wait(lock, [this] { return _isEnding || !_queue.empty(); });
        if (_isEnding)
            return;
        const std::function<void()> work = std::move(_queue.front());
        _queue.pop();
        lock.unlock();
        work();
        lock.lock();
    }
}

} // namespace platform
