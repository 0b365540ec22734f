/*
 * Counts allocations while a command, a bubbling event and a signal are dispatched, and requires
 * that a second round of the same dispatches makes none. The first round is left uncounted, so
 * whatever is set up on first use may allocate there.
 */
#include "Allocations.h"
#include "platform/context/Context.h"
#include "platform/core/Named.h"
#include "platform/core/Signal.h"

#include <gtest/gtest.h>

using namespace platform;

namespace {

struct Step : Named<"run"> {};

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
#ifdef __SANITIZE_ADDRESS__
    GTEST_SKIP() << "With the sanitizer, each object is allocated by itself";
#endif
    const auto context = create<Context>();
    context->commandMap()->map<EmptyCommand, Step>();
    // The leaf names the bus as its event parent, so its events have a way up to the context.
    const auto leaf = create<Leaf>(context->bus().get());
    int heard = 0;
    leaf->addEventListener("run", [&] { ++heard; });
    Signal<int> signal;
    signal.add([&](int step) { heard += step; });

    // Built once, outside the counted round.
    const EventType type = "run";
    const auto dispatchAll = [&] {
        context->bus()->tell(Step{});
        leaf->dispatchEvent(Event(type, true));
        leaf->dispatchEvent(*create<Event>(type, true));
        signal.dispatch(1);
    };
    dispatchAll();
    const int before = allocations;
    dispatchAll();
    EXPECT_EQ(allocations, before);
    // Each round adds 3: two events heard at the leaf and 1 from the signal. Two rounds make 6,
    // which shows that the dispatches really arrived.
    EXPECT_EQ(heard, 6);
}
