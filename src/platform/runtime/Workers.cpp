/*
 * Hands queued work to threads that sleep on a condition until there is some or the end has come.
 */
#include "platform/runtime/Workers.h"

namespace platform {

Workers::~Workers() {
    {
        const std::lock_guard lock(_mutex);
        // Set under the mutex, so that no thread can miss the notification between its test and
        // its sleep.
        _isEnding = true;
    }
    _hasWork.notify_all();
    for (std::thread& thread : _threads)
        thread.join();
}

void Workers::makeThreads() {
    try {
        while (_threads.size() < _count)
            _threads.emplace_back([this] { run(); });
    } catch (const std::system_error&) {
        // The next work brings the next attempt.
    }
}

void Workers::add(std::function<void()> work) {
    makeThreads();
    if (_threads.empty())
        return work();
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
        // Others can add and take work meanwhile. The work must not throw: on a thread that would
        // end the program.
        lock.unlock();
        work();
        lock.lock();
    }
}

} // namespace platform
