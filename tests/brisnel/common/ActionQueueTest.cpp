/*
 * Checks the order and the timing of queued actions. Each step writes its letter to a log when it
 * starts, so the log shows what has run, while the tests drive the clock by calling onTick
 * themselves.
 */
#include "brisnel/common/action/ActionQueue.h"

#include <gtest/gtest.h>

using namespace brisnel;

namespace {

class Step : public platform::Described<Step, BaseAction> {
public:
    Step(std::string& log, char name, std::uint32_t ms = 0, std::function<void()> onStart = nullptr)
        : Described(ms), _log(log), _name(name), _onStart(std::move(onStart)) {}

    void start() override {
        _log += _name;
        if (_onStart)
            _onStart();
    }

private:
    // Belongs to the fixture, which declares the log before the queue, so it outlives the steps
    // that the queue still holds.
    std::string& _log;
    char _name;
    std::function<void()> _onStart;
};

struct ActionQueueTest : testing::Test {
    std::shared_ptr<Step> add(char name, std::uint32_t ms = 0, std::function<void()> onStart = nullptr) {
        auto step = platform::create<Step>(log, name, ms, std::move(onStart));
        queue.enqueue(step);
        return step;
    }

    std::string log;
    ActionQueue queue;
};

TEST_F(ActionQueueTest, RunsOneAfterTheOther) {
    const auto first = add('a');
    // An action that is already queued is not added again: the log never shows a second a.
    queue.enqueue(first);
    add('b', 1000);
    add('c');
    EXPECT_EQ(log, "a");
    // The first action takes no time, so the whole tick goes on to b. With the 61 ticks below b
    // has had 16 + 976 = 992 ms of its 1000, and one more ends it.
    queue.onTick(16);
    EXPECT_EQ(log, "ab");
    for (int tick = 0; tick < 61; ++tick)
        queue.onTick(16);
    EXPECT_EQ(log, "ab");
    queue.onTick(16);
    EXPECT_EQ(log, "abc");
    queue.onTick(0);
    EXPECT_TRUE(queue.actions().empty());
}

TEST_F(ActionQueueTest, TakesAsLongWithFewTicksAsWithMany) {
    for (const std::uint32_t tickMs : {10u, 110u}) {
        // These add up to 2200 ms. If each action threw away the rest of its last tick, ticks of
        // 110 ms would need at least 330 + 770 + 330 + 1100 = 2530 ms, far outside the tolerance
        // of one tick.
        for (const std::uint32_t ms : {250u, 0u, 0u, 700u, 250u, 1000u})
            add('a', ms);
        std::uint32_t passedMs = 0;
        for (; !queue.actions().empty(); passedMs += tickMs)
            queue.onTick(tickMs);
        EXPECT_NEAR(passedMs, 2200, tickMs) << tickMs;
    }
}

TEST_F(ActionQueueTest, EndsAnActionEarlyWithItsNextTick) {
    const auto slow = add('a', 5000);
    add('b');
    // Only marks the end; b starts with the next tick, even one of 0 ms.
    slow->forceFinish();
    EXPECT_EQ(log, "a");
    queue.onTick(0);
    EXPECT_EQ(log, "ab");
}

// The end of a presentation begins the next spin, which clears the queue for itself.
TEST_F(ActionQueueTest, CanBeClearedByAnActionThatStarts) {
    add('a');
    add('b', 0, [this] {
        // Runs inside the queue's own tick, while b is starting. The c behind it must be disposed
        // without having started, and x must survive, as it was added after the clearing.
        queue.clearQueue();
        add('x', 100);
    });
    const auto never = add('c');
    queue.onTick(16);
    EXPECT_TRUE(never->isDisposed());
    queue.onTick(16);
    EXPECT_EQ(log, "abx");
    // At most 32 of its 100 ms have passed, so x is still running.
    EXPECT_EQ(queue.actions().size(), 1u);
}

} // namespace
