#pragma once

#include <atomic>
#include <cstdint>
#include <future>
#include <vector>

namespace simulator {

/// Runs the work for every part from 0 on, each on the next thread that is free.
template <class Work>
void share(std::int64_t parts, int threads, Work work) {
    std::atomic<std::int64_t> next = 0;
    std::vector<std::future<void>> running;
    for (int i = 0; i < threads; ++i) {
        running.push_back(std::async(std::launch::async, [&] {
            for (std::int64_t part = next++; part < parts; part = next++)
                work(part);
        }));
    }
    for (std::future<void>& thread : running)
        thread.get();
}

} // namespace simulator
