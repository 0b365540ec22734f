/*
 * Plays tweens, timelines and delayed calls on a clock that the tests move by hand, and checks
 * both the values they write and the order in which they report. pass() advances the root
 * timeline, which passes the time on to whatever plays on it. Each callback made by note() adds a
 * letter to heard, so one string shows what happened, in which order and how often. The root
 * timeline is shared by all tests, which is why the fixture resets it before and after each one.
 */
#include "platform/tween/Tween.h"

#include "platform/runtime/Loop.h"
#include "platform/tween/RootTimeline.h"
#include "platform/tween/Timeline.h"

#include <gtest/gtest.h>

#include <optional>
#include <stdexcept>

using namespace platform;

namespace {

class Dot : public Described<Dot, Object> {
public:
    static void describe(Description<Dot>& dot) {
        // x and alpha are fields that can be written, while size comes from a const method and can
        // just be read. RefusesAPropertyThatItCannotWrite needs that difference.
        dot.property<&Dot::x>("x").property<&Dot::alpha>("alpha").property<&Dot::size>("size");
    }
    double size() const { return 1; }

    double x = 0;
    double alpha = 1;
};

class TweenTest : public testing::Test {
protected:
    TweenTest() { root.reset(); }
    // The callbacks from note() hold this fixture, so none may stay on the shared timeline after
    // it.
    ~TweenTest() override { root.reset(); }

    void pass(double seconds) { root.advanceTo(root.time() + seconds); }
    Callback<void()> note(char letter) {
        return [this, letter] { heard += letter; };
    }
    TweenOptions linear(char letter, double delay = 0) { return {ease::linear, delay, note(letter)}; }

    Loop loop;
    RootTimeline& root = RootTimeline::of(TimeUnit::seconds);
    std::shared_ptr<Dot> dot = create<Dot>();
    std::string heard;
};

} // namespace

TEST_F(TweenTest, StartsFromTheValueAfterItsDelayAndEndsOnce) {
    // The start value is read when the delay is over, not here. At 1.0 s the tween is half done
    // and x is 6 + (10 - 6) / 2 = 8. After its end it leaves x alone, so the 3 stays.
    Tween::to(dot, 1, {{"x", 10}}, linear('c', 0.5));
    pass(0.4);
    dot->x = 6;
    pass(0.6);
    EXPECT_DOUBLE_EQ(dot->x, 8);
    pass(0.5);
    EXPECT_DOUBLE_EQ(dot->x, 10);
    dot->x = 3;
    pass(0.5);
    EXPECT_EQ(dot->x, 3);
    EXPECT_EQ(heard, "c");
}

TEST_F(TweenTest, FollowsItsEaseAndItsCurve) {
    Tween::to(dot, 1, {{"x", 8}});
    pass(0.5);
    // Without options the ease is quadOut: half the time gives 1 - 0.5 * 0.5 = 0.75 of the way to
    // 8.
    EXPECT_DOUBLE_EQ(dot->x, 6);

    dot->x = 0;
    // The inner values pull the curve without being reached, and the pieces join halfway between
    // them: 0 to 6 by way of 4, then 6 to 4 by way of 8. At a quarter of the time that gives 0.5 *
    // 4 + 0.25 * 6 = 3.5. An empty list leaves its property as it is.
    Tween::to(dot, 1, {{"x", std::vector<double>{4, 8, 4}}, {"alpha", std::vector<double>{}}}, {.ease = ease::linear});
    for (const double expected : {3.5, 6.0, 6.5, 4.0}) {
        pass(0.25);
        EXPECT_DOUBLE_EQ(dot->x, expected);
    }
    EXPECT_EQ(dot->alpha, 1);

    for (const Ease ease : {ease::linear, ease::quadOut, ease::sineIn, ease::sineOut, ease::sineInOut, ease::backOut,
                            ease::bounceOut, ease::bounceInOut}) {
        EXPECT_NEAR(ease(0), 0, 1e-12);
        EXPECT_NEAR(ease(1), 1, 1e-12);
    }
}

TEST_F(TweenTest, ReplacesWhatPlaysOnItsTarget) {
    Tween::to(dot, 1, {{"alpha", 0}}, linear('a'));
    // The second tween replaces the first although they write different properties, and the
    // replaced one doesn't report an end.
    Tween::to(dot, 1, {{"x", 1}}, linear('b'));
    pass(1);
    EXPECT_EQ(dot->alpha, 1);
    EXPECT_EQ(heard, "b");
}

TEST_F(TweenTest, WithoutDurationEndsInsideTheCall) {
    Tween::to(dot, 0, {{"x", 5}}, linear('c'));
    EXPECT_EQ(dot->x, 5);
    EXPECT_EQ(heard, "c");
    pass(1);
    EXPECT_EQ(heard, "c");
}

TEST_F(TweenTest, EndsWithATargetThatIsNotItsOwn) {
    // A plain pointer doesn't keep its target alive. The tween has to notice that the target died
    // and end without a call.
    Tween::to(dot.get(), 1, {{"x", 5}}, linear('c'));
    const std::weak_ptr<Dot> kept = dot;
    dot.reset();
    EXPECT_TRUE(kept.expired());
    pass(2);

    dot = create<Dot>();
    const std::weak_ptr<Dot> moved = dot;
    // After the move the tween is the sole owner, so the target lives exactly until the tween
    // ends.
    Tween::to(std::move(dot), 1, {{"x", 5}}, linear('k'));
    pass(0.5);
    EXPECT_FALSE(moved.expired());
    pass(0.5);
    EXPECT_TRUE(moved.expired());
    EXPECT_EQ(heard, "k");
}

TEST_F(TweenTest, DoesNotTakeANewObjectForTheOneThatDiedThere) {
    std::optional<Dot> place(std::in_place);
    Tween::to(&*place, 1, {{"x", 5}}, linear('x'));
    // emplace() destroys the old object and builds a new one at the same address, so comparing
    // addresses would take one for the other.
    place.emplace();
    Tween::completeAllOf(*place);
    EXPECT_EQ(place->x, 0);
    EXPECT_EQ(heard, "");
}

TEST_F(TweenTest, RefusesAPropertyThatItCannotWrite) {
    EXPECT_THROW(Tween::to(dot, 1, {{"y", 5}}), std::exception);
    EXPECT_THROW(Tween::to(dot, 1, {{"size", 5}}), std::exception);
}

class TimelineTest : public TweenTest {
protected:
    /// x goes to 10 and on to 20 in half a second each, while alpha goes to 0.
    TimelineTest() {
        const auto x = create<Timeline>();
        // append() puts each part after the one before, while insert() without a time puts it at
        // the start. The two halves of x thus run beside the one second of alpha.
        x->append(create<Tween>(dot, 0.5, std::vector<TweenValue>{{"x", 10}}, linear('1')));
        x->append(create<Tween>(dot, 0.5, std::vector<TweenValue>{{"x", 20}}, linear('2')));
        timeline->insert(x);
        timeline->insert(create<Tween>(dot, 1, std::vector<TweenValue>{{"alpha", 0}}, linear('a')));
    }

    std::shared_ptr<Timeline> timeline =
        create<Timeline>(PlayOptions{.delay = 1, .onStart = note('s'), .onComplete = note('c')});
};

TEST_F(TimelineTest, PlaysInTurnAndSideBySide) {
    pass(5);
    EXPECT_EQ(dot->x, 0);
    timeline->play();
    pass(1.5);
    EXPECT_DOUBLE_EQ(dot->x, 10);
    EXPECT_DOUBLE_EQ(dot->alpha, 0.5);
    // At double speed 0.125 s count as 0.25 s: x is halfway from 10 to 20, and alpha goes from 0.5
    // to 0.25.
    timeline->setTimeScale(2);
    pass(0.125);
    EXPECT_DOUBLE_EQ(dot->x, 15);
    EXPECT_DOUBLE_EQ(dot->alpha, 0.25);
    pass(0.125);
    EXPECT_EQ(heard, "s12ac");
    EXPECT_FALSE(timeline->isPlaying());
}

TEST_F(TimelineTest, PlaysAgainFromItsEnd) {
    int plays = 0;
    // This replaces the callback that notes 'c', and plays the timeline again from inside its own
    // end.
    timeline->onComplete = [&] {
        if (++plays < 3)
            timeline->play();
    };
    timeline->play();
    for (int tick = 0; tick < 100; ++tick)
        pass(0.1);
    EXPECT_EQ(plays, 3);
    EXPECT_EQ(heard, "s12as12as12a");

    timeline->clear();
    // From -1000 the callback plays it again after each end, so -999 means that a single run ended
    // within this pass.
    plays = -1000;
    timeline->play();
    pass(1);
    EXPECT_EQ(plays, -999) << "one that takes no time waits for the next tick";
}

TEST_F(TimelineTest, LastsAsLongAsWhatIsInIt) {
    const auto slowed = create<Timeline>();
    slowed->insert(create<Tween>(dot, 1, std::vector<TweenValue>{{"x", 10}}, linear('x')));
    const auto whole = create<Timeline>(PlayOptions{.onComplete = note('c')});
    whole->insert(slowed, 1);
    whole->play();
    pass(1.5);
    // Half of the inner second is left and now takes a whole one, so the end moves from 2.0 s to
    // 2.5 s. Played again at this speed, the inner part starts at 1 and lasts 2 s, which makes 3
    // s.
    slowed->setTimeScale(0.5);
    pass(0.9);
    EXPECT_EQ(heard, "");
    pass(0.1);
    EXPECT_EQ(heard, "xc");

    whole->play();
    pass(2.9);
    EXPECT_EQ(heard, "xc");
    pass(0.1);
    EXPECT_EQ(heard, "xcxc") << "it starts at its own time again";
}

TEST_F(TimelineTest, CompletesTweensOfAKilledTimelineThatPlaysAgain) {
    timeline->play();
    // After the delay of 1 s the timeline is at 0.7: the first half of x is over, the second and
    // alpha are under way. Completing them notes "2a" but no 'c', as the timeline itself was
    // killed.
    pass(1.7);
    timeline->kill();
    heard.clear();
    Tween::completeAllOf(*dot);
    EXPECT_EQ(dot->x, 20);
    EXPECT_EQ(dot->alpha, 0);
    EXPECT_EQ(heard, "2a");

    dot->x = 7;
    Tween::completeAllOf(*dot);
    pass(5);
    EXPECT_EQ(dot->x, 7);

    timeline->restart();
    pass(1.25);
    // The restart has its delay again, and x starts from the 7 that it finds: halfway to 10 is
    // 8.5.
    EXPECT_DOUBLE_EQ(dot->x, 8.5);
    Tween::killAllOf(*dot);
    pass(5);
    EXPECT_DOUBLE_EQ(dot->x, 8.5);
    EXPECT_EQ(heard, "2asc");
}

TEST_F(TimelineTest, ItsOwnerMayDropItWhileItPlays) {
    // The fixture drops its pointer in the middle of the timeline, yet the '2' and 'a' that follow
    // show that it plays to its end.
    timeline->insert(create<Playable>(PlayOptions{.onComplete = [this] { timeline.reset(); }}), 0.5);
    timeline->onComplete = [this] { timeline.reset(); };
    timeline->play();
    pass(1.5);
    pass(1.5);
    EXPECT_FALSE(timeline);
    EXPECT_EQ(heard, "s12a");
}

TEST_F(TweenTest, ACallMayResetTheClockThatCallsIt) {
    delayedCall(0, [&] { root.reset(); });
    // This call is due in the same tick, but the reset made by the first one takes it off the
    // clock.
    delayedCall(0, note('x'));
    pass(0.1);
    EXPECT_EQ(heard, "");
}

TEST_F(TweenTest, OneThatFailsInEachFrameStopsNoOther) {
    int errors = 0;
    loop.uncaughtError.add([&](UncaughtError& error) {
        ++errors;
        error.isHandled = true;
    });
    std::shared_ptr<Playable> failing = delayedCall(0, [&] {
        // It restarts before it throws, so it fails in each of the three passes. The loop's
        // listener gets the errors, and pass() returns normally.
        failing->restart();
        throw std::runtime_error("no");
    });
    Tween::to(dot, 1, {{"x", 1}}, linear('c'));
    for (int frame = 0; frame < 3; ++frame)
        pass(0.5);
    EXPECT_EQ(heard, "c");
    EXPECT_EQ(errors, 3);
}

TEST_F(TweenTest, DelayedCallsCanBeCancelled) {
    const auto cancelled = delayedCall(0.05, note('x'));
    delayedCall(0.05, [&] {
        heard += 'a';
        delayedCall(0, note('b'));
    });
    // A call without delay still waits for the next tick, so this one cancels the other well
    // before its time.
    delayedCall(0, [&] { cancelled->kill(); });
    EXPECT_EQ(heard, "");
    // The frames add up to 50 ms, exactly when the calls are due. The call made inside one of them
    // waits for the frame after.
    for (const double ms : {16, 17, 17})
        pass(ms * 0.001);
    EXPECT_EQ(heard, "a");
    pass(0.016);
    EXPECT_EQ(heard, "ab");
}
