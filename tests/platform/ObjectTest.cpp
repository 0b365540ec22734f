/*
 * Tests what holds while the listeners of a signal change, fail or die in the middle of a
 * dispatch. An object bound by its raw pointer counts the living and shows how long a dispatch
 * keeps it, and strings collect who heard what in which order.
 */
#include "platform/core/Class.h"
#include "platform/core/Signal.h"
#include "platform/runtime/Loop.h"

#include <gtest/gtest.h>

#include <stdexcept>

using namespace platform;

namespace {

/// Counts the living, and drops its last owner when it hears the signal.
class Listener : public Described<Listener, Object> {
public:
    Listener() { ++living; }
    ~Listener() override { --living; }

    void onSignal() {
        ++heard;
        if (owner)
            owner->reset();
        // Still here, and can still be shared.
        heard += shared_from_this() ? 0 : 100;
    }

    static inline int living = 0;
    std::shared_ptr<Listener>* owner = nullptr;
    int heard = 0;
};

} // namespace

TEST(Object, OutlivesTheDispatchThatDroppedIt) {
    Signal<> signal;
    auto listener = create<Listener>();
    listener->owner = &listener;
    signal.add(bound<&Listener::onSignal>(listener.get()));
    // Runs after the owner was dropped but within the same dispatch, so the object still lives.
    // The count falls to 0 when the dispatch ends.
    signal.addOnce([] { EXPECT_EQ(Listener::living, 1); });
    signal.dispatch();
    EXPECT_EQ(Listener::living, 0);
    // The listener was bound by a raw pointer, which must not be followed now that the object is
    // gone.
    signal.dispatch();
}

TEST(Object, DroppedInADispatchHearsNothingMore) {
    Signal<> signal;
    auto listener = create<Listener>();
    signal.add([&] { listener.reset(); });
    // Stays valid until the dispatch ends, since that still holds the object after its owner let
    // go. The last listener relies on this.
    Listener& unowned = *listener;
    signal.add(bound<&Listener::onSignal>(listener.get()));
    signal.add([&] { EXPECT_EQ(unowned.heard, 0); });
    signal.dispatch();
}

TEST(Signal, ReachesEveryoneBeforeAnErrorGoesOn) {
    Loop loop;
    std::string heard;
    loop.uncaughtError.add([&](UncaughtError& error) {
        heard += "reported;";
        error.isHandled = true;
    });
    Signal<> signal;
    signal.add([] { throw std::runtime_error("first"); });
    signal.add([] { throw std::runtime_error("second"); });
    signal.add([&] { heard += "last;"; });
    try {
        // The first error is kept until everyone was called and then thrown to the caller. The
        // second goes to the loop at once, hence "reported;" before "last;".
        signal.dispatch();
    } catch (const std::runtime_error& error) {
        heard += error.what();
    }
    EXPECT_EQ(heard, "reported;last;first");
}

TEST(Signal, KeepsItsOrderWhileListenersChange) {
    Signal<int> signal;
    std::string heard;
    const Signal<int>::Listener late = [&](int) { heard += 'l'; };
    const Signal<int>::Listener removed = [&](int) { heard += 'r'; };
    signal.addOnce([&](int value) {
        heard += 'a';
        signal.add(late);
        signal.add(late);
        signal.remove(removed);
        if (value == 1)
            signal.dispatch(2);
    });
    signal.add(removed);
    signal.add([&](int value) { heard += static_cast<char>('0' + value); });
    // The first listener is gone before it is called, so the inner dispatch writes only "2l": late
    // was added twice but is heard once. The outer one then skips the removed listener, writes "1"
    // and does not reach late, which came after it began.
    signal.dispatch(1);
    EXPECT_EQ(heard, "a2l1");
    signal.removeAll();
    EXPECT_FALSE(signal.hasListeners());
}

TEST(Signal, SurvivesAListenerWhoseOwnerChangesItsListInTheEnd) {
    /// Removes a listener of its own when it goes.
    class Leaver : public Described<Leaver, Object> {
    public:
        explicit Leaver(Signal<>& signal) : _signal(signal) { _signal.add(bound<&Leaver::ignore>(this)); }
        ~Leaver() override { _signal.remove(bound<&Leaver::ignore>(this)); }
        void ignore() {}

    private:
        Signal<>& _signal;
    };

    Signal<> signal;
    // The lambda is the only owner, so removeAll destroys the object while it clears the list, and
    // the destructor calls remove on the same signal.
    signal.add([leaver = create<Leaver>(signal)] {});
    signal.removeAll();
    int heard = 0;
    signal.add([&] { ++heard; });
    signal.dispatch();
    EXPECT_EQ(heard, 1);
}
