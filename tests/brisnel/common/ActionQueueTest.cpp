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
    queue.enqueue(first);
    add('b', 1000);
    add('c');
    EXPECT_EQ(log, "a");
    queue.onTick(16);
    EXPECT_EQ(log, "ab");
    for (int tick = 0; tick < 62; ++tick)
        queue.onTick(16);
    EXPECT_EQ(log, "ab");
    queue.onTick(16);
    EXPECT_EQ(log, "abc");
    queue.onTick(0);
    EXPECT_TRUE(queue.actions().empty());
}

TEST_F(ActionQueueTest, EndsAnActionEarlyWithItsNextTick) {
    const auto slow = add('a', 5000);
    add('b');
    slow->forceFinish();
    EXPECT_EQ(log, "a");
    queue.onTick(0);
    EXPECT_EQ(log, "ab");
}

// The end of a presentation begins the next spin, which clears the queue for itself.
TEST_F(ActionQueueTest, CanBeClearedByAnActionThatStarts) {
    add('a');
    add('b', 0, [this] {
        queue.clearQueue();
        add('x', 100);
    });
    const auto never = add('c');
    queue.onTick(16);
    EXPECT_TRUE(never->isDisposed());
    queue.onTick(16);
    EXPECT_EQ(log, "abx");
    EXPECT_EQ(queue.actions().size(), 1u);
}

} // namespace
