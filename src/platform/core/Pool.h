#pragma once

#include <cstddef>

namespace platform {

/// Memory for objects, most of which are small and come and go with every event. What is given back is handed out
/// again, so that a dispatch allocates nothing once it has run before. Each thread has its own.
namespace pool {

void* take(std::size_t size);
void give(void* memory, std::size_t size);

} // namespace pool

/// The pool, as the standard library takes it.
template <class T>
struct PoolAllocator {
    using value_type = T;

    PoolAllocator() = default;
    template <class U>
    PoolAllocator(const PoolAllocator<U>&) {}

    T* allocate(std::size_t count) { return static_cast<T*>(pool::take(count * sizeof(T))); }
    void deallocate(T* memory, std::size_t count) { pool::give(memory, count * sizeof(T)); }

    template <class U>
    bool operator==(const PoolAllocator<U>&) const {
        return true;
    }
};

} // namespace platform
