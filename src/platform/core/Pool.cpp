#include "platform/core/Pool.h"

#include <new>
#include <utility>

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

/// What one thread takes and another gives back would gather there for ever.
constexpr int mostKept = 1000;

struct Free {
    Free* next;
};
/// Memory that was given back, as pieces of one size.
struct List {
    Free* first;
    int length;
};
constinit thread_local List lists[largest / step + 1] = {};

} // namespace

void* take(std::size_t size) {
    if (size > largest)
        return ::operator new(size);
    const std::size_t steps = (size + step - 1) / step;
    List& list = lists[steps];
    if (!list.first)
        return ::operator new(steps * step);
    --list.length;
    return std::exchange(list.first, list.first->next);
}

void give(void* memory, std::size_t size) {
    if (size > largest)
        return ::operator delete(memory);
    List& list = lists[(size + step - 1) / step];
    if (list.length == mostKept)
        return ::operator delete(memory);
    list.first = new (memory) Free{list.first};
    ++list.length;
}

#endif

} // namespace platform::pool
