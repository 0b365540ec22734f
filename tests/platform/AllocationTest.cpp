#include "platform/context/Context.h"
#include "platform/core/Signal.h"

#include <gtest/gtest.h>

#include <cstdlib>

// With the sanitizer, each object is allocated by itself.
#ifndef __SANITIZE_ADDRESS__

namespace {

thread_local int allocations = 0;

} // namespace

void* operator new(std::size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size))
        return memory;
    throw std::bad_alloc();
}

void operator delete(void* memory) noexcept {
    std::free(memory);
}

void operator delete(void* memory, std::size_t) noexcept {
    std::free(memory);
}

using namespace platform;

namespace {

class EmptyCommand : public Described<EmptyCommand, Command> {
public:
    void execute() override {}
};

class Leaf : public Described<Leaf, EventDispatcher> {
public:
    explicit Leaf(EventDispatcher* parent) : _parent(parent) {}

private:
    EventDispatcher* eventParent() const override { return _parent; }

    EventDispatcher* _parent;
};

} // namespace

TEST(Allocation, HappensInNoDispatchThatHasRunBefore) {
    const auto context = create<Context>();
    context->commandMap()->map<EmptyCommand>("run");
    const auto leaf = create<Leaf>(context->bus().get());
    int heard = 0;
    leaf->addEventListener("run", [&] { ++heard; });
    Signal<int> signal;
    signal.add([&](int step) { heard += step; });

    const EventType type = "run";
    const auto dispatchAll = [&] {
        leaf->dispatchEvent(Event(type, true));
        leaf->dispatchEvent(*create<Event>(type, true));
        signal.dispatch(1);
    };
    dispatchAll();
    allocations = 0;
    dispatchAll();
    EXPECT_EQ(allocations, 0);
    EXPECT_EQ(heard, 6);
}

#endif
