#include "platform/core/Pool.h"

#include <new>

namespace platform::pool {

#ifdef __SANITIZE_ADDRESS__

// The sanitizer has to see each object come and go.
void* take(std::size_t size) {
    return ::operator new(size);
}

void give(void* memory, std::size_t) {
    ::operator delete(memory);
}

#else

namespace {

constexpr std::size_t step = 16;
constexpr std::size_t largest = 256;

/// Memory that was given back, as a list of pieces of one size.
struct Free {
    Free* next;
};
constinit thread_local Free* lists[largest / step + 1] = {};

} // namespace

void* take(std::size_t size) {
    if (size > largest)
        return ::operator new(size);
    const std::size_t steps = (size + step - 1) / step;
    Free*& list = lists[steps];
    if (!list)
        return ::operator new(steps* step);
    Free* const piece = list;
    list = piece->next;
    return piece;
}

void give(void* memory, std::size_t size) {
    if (size > largest)
        return ::operator delete(memory);
    Free*& list = lists[(size + step - 1) / step];
    list = new (memory) Free{list};
}

#endif

} // namespace platform::pool
