/*
 * Checks that a callback bound to an object is dropped once that object has died, and that an
 * object may die inside its own callback. A table of errands hands the same bound method to
 * timers, tweens, background work, file access, an HTTP request and a sound. Each errand runs
 * twice: first the owner is released before the callback is due, then the callback itself releases
 * it. The stepped clock moves the loop on, and the loop's frames move the root timeline.
 */
#include "platform/TemporaryStorage.h"
#include "platform/http/HttpTransport.h"
#include "platform/http/RunningServer.h"
#include "platform/runtime/Loop.h"
#include "platform/sound/Mixer.h"
#include "platform/tween/RootTimeline.h"
#include "platform/tween/Timeline.h"
#include "platform/tween/Tween.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

using namespace platform;

namespace {

/// Waits for one thing or another, and lets itself go when that comes.
class Owner : public Described<Owner, Object> {
public:
    static void describe(Description<Owner>& owner) { owner.property<&Owner::x>("x"); }

    // The reset can drop the last reference while this method still runs, and x is written after
    // it. That write is valid only if the caller keeps the owner alive until the call returns.
    void hear() {
        ++timesHeard;
        living.reset();
        x = 5;
    }

    double x = 0;

    static inline std::shared_ptr<Owner> living;
    static inline int timesHeard = 0;
};

class DeadOwnerTest : public testing::Test {
protected:
    DeadOwnerTest() {
        server.Get("/",
                   [](const httplib::Request&, httplib::Response& answer) { answer.set_content("Hello", "text"); });
        server.begin();
        RootTimeline::of(TimeUnit::seconds).reset();
        loop.onFrame = [](double seconds) {
            RootTimeline& root = RootTimeline::of(TimeUnit::seconds);
            root.advanceTo(root.time() + seconds);
        };
    }

    TemporaryStorage storage;
    Running<> server;
    SteppedClock clock;
    Clock::Replacement replacement{clock};
    Loop loop{&clock};
    Mixer mixer{Mixer::Output::clock};
};

} // namespace

TEST_F(DeadOwnerTest, HearsNothingAfterItsEnd) {
    const auto transport = create<HttpTransport>();
    std::shared_ptr<SoundChannel> channel;
    struct Errand {
        const char* name;
        std::function<void(Owner*)> begin;
    };
    const Errand errands[]{
        {"timer", [](Owner* owner) { after(5, bound<&Owner::hear>(owner)); }},
        {"repeated timer", [](Owner* owner) { every(5, bound<&Owner::hear>(owner)); }},
        {"delayed call", [](Owner* owner) { delayedCall(0.005, bound<&Owner::hear>(owner)); }},
        {"tween", [](Owner* owner) { Tween::to(owner, 0.05, {{"x", 1}}, {.onComplete = bound<&Owner::hear>(owner)}); }},
        {"timeline",
         [](Owner* owner) {
             const auto timeline = create<Timeline>(PlayOptions{.onComplete = bound<&Owner::hear>(owner)});
             timeline->append(create<Tween>(owner, 0.05, std::vector<TweenValue>{{"x", 1}}));
             timeline->play();
         }},
        {"work beside the loop",
         [](Owner* owner) {
             Loop::current().background([done = Callback<void()>(bound<&Owner::hear>(owner))] { return done; });
         }},
        {"reading", [&](Owner* owner) { files::readLater(storage / "file", bound<&Owner::hear>(owner)); }},
        {"writing", [&](Owner* owner) { files::writeLater(storage / "file", "new", bound<&Owner::hear>(owner)); }},
        {"answer",
         [&](Owner* owner) {
             // Both rounds share this transport, so the listener of the round before is taken off
             // first.
             transport->completed.removeAll();
             transport->completed.add(bound<&Owner::hear>(owner));
             transport->start({fmt::format("http://127.0.0.1:{}/", server.port())});
         }},
        {"sound",
         [&](Owner* owner) {
             // The channel is kept outside the errand, so it outlives the call that starts the
             // sound.
             channel = mixer.play(std::make_shared<Sound>(std::vector<SoundFrame>(5000)));
             channel->completed.add(bound<&Owner::hear>(owner));
         }},
    };
    for (const Errand& errand : errands) {
        for (const bool diesBefore : {true, false}) {
            SCOPED_TRACE(fmt::format("{}, {}", errand.name, diesBefore ? "dead before" : "dies of it"));
            Owner::timesHeard = 0;
            Owner::living = create<Owner>();
            errand.begin(Owner::living.get());
            if (diesBefore)
                Owner::living.reset();
            // Far longer than the 5 ms timers and the 0.05 s tweens need. A repeated timer could
            // fire some 100 times in it, so a count of one shows that it ended with its owner.
            loop.advance(500);
            EXPECT_EQ(Owner::timesHeard, diesBefore ? 0 : 1);
        }
    }
}
