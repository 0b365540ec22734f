/*
 * Plays tweens read from layout XML on an element and checks its properties at chosen moments.
 * Time passes through GlidelPlus in ticks of 10 ms, and signalComplete feeds a counter. At 10
 * frames a second a frame lasts 100 ms, so "wave" takes 1000 ms: ten frames of x beside seven of
 * alpha.
 */
#include "sorbel/display/animation/TweenAnimation.h"

#include "platform/display/Rectangle.h"
#include "platform/runtime/Loop.h"
#include "sorbel/display/GlidelPlus.h"
#include "sorbel/display/element/VitrelDisplayElement.h"
#include "sorbel/display/layout/Library.h"

#include <gtest/gtest.h>

using namespace sorbel;
using platform::create;

namespace {

class TweenAnimationTest : public testing::Test {
protected:
    TweenAnimationTest() {
        // GlidelPlus is static, so it is initialised before and after a test to keep the tests
        // apart.
        GlidelPlus::initGlidel();
        animation->signalComplete.add([this] { ++completions; });
    }
    ~TweenAnimationTest() override { GlidelPlus::initGlidel(); }

    // Time that is no multiple of 10 is rounded up: 15 makes two ticks.
    void pass(int ms) {
        for (; ms > 0; ms -= 10)
            GlidelPlus::tick(10);
    }

    platform::Loop loop;
    const DisplayLibraryDescription library = readLibrary(R"(<tween name='wave' fps='10'>
        <property type='x'><keyframe value='10' duration='5'/><bezierKeyframe value='30,0' duration='5'/></property>
        <property type='alpha'><pause duration='5'/><keyframe value='0' duration='2'/></property>
        <property type='rotation'/></tween><tween name='odd' fps='10'><property type='colour'>
        <keyframe value='1' duration='2'/></property><property type='x'><keyframe value='4' duration='1'/></property>
        </tween>)");
    std::shared_ptr<VitrelDisplayElement> element =
        create<VitrelDisplayElement>(create<platform::Rectangle>(10, 10, 0xFFFFFF));
    std::shared_ptr<TweenAnimation> animation = create<TweenAnimation>(library.tween("wave"));
    int completions = 0;
};

} // namespace

TEST_F(TweenAnimationTest, MovesPropertiesSideBySideStepByStep) {
    // The delay of 0.1 s uses up the first 100 ms. At 600 ms the first five frames of x are done,
    // at 800 ms alpha has paused for five frames and faded for two, and at 1100 ms x has come by
    // way of 30 to 0.
    animation->playAnimationOnTarget(element, once, 0.1);
    pass(100);
    EXPECT_EQ(element->x(), 0);
    pass(500);
    EXPECT_DOUBLE_EQ(element->x(), 10);
    EXPECT_EQ(element->alpha(), 1);
    pass(200);
    EXPECT_EQ(element->alpha(), 0);
    EXPECT_GT(element->x(), 10) << "pulled at by the value on the way";
    pass(300);
    EXPECT_EQ(element->x(), 0);
    EXPECT_EQ(completions, 1);
}

TEST_F(TweenAnimationTest, PlaysAsOftenAndAsFastAsAsked) {
    struct Case {
        int count;
        double speed;
        int completions;
    };
    // Three plays of 1 s don't fit into 1600 ms, but at double speed they end after 1500. A count
    // of 0 still completes once, as does a speed of 0.
    for (const auto& [count, speed, expected] : {Case{3, 1, 0}, {3, 2, 1}, {endless, 2, 0}, {0, 2, 1}, {3, 0, 1}}) {
        completions = 0;
        animation->playAnimationOnTarget(element, count, 0, speed);
        pass(1600);
        EXPECT_EQ(completions, expected) << count << " at " << speed;
        animation->stop();
    }
}

TEST_F(TweenAnimationTest, LeavesOutWhatItsTargetHasNot) {
    const auto odd = create<TweenAnimation>(library.tween("odd"));
    odd->signalComplete.add([this] { ++completions; });
    odd->playAnimationOnTarget(element);
    // The element has no "colour", but that track's two frames still count: x is there after 100
    // ms, and completion waits for 200.
    pass(150);
    EXPECT_EQ(element->x(), 4);
    EXPECT_EQ(completions, 0);
    pass(100);
    EXPECT_EQ(completions, 1);
}

TEST_F(TweenAnimationTest, StopsAtTheEndOfAllThatMovesItsTarget) {
    platform::Tween::to(element, 5, {{"y", 7}});
    animation->playAnimationOnTarget(element, endless);
    pass(100);
    // Stopping takes x to its last keyframe and also ends the separate 5 s tween of y, without a
    // completion. A second stop has nothing left to end, so the x set by hand stays.
    animation->stop();
    EXPECT_EQ(element->x(), 0);
    EXPECT_EQ(element->y(), 7);
    element->setX(3);
    animation->stop();
    pass(2000);
    EXPECT_EQ(element->x(), 3);
    EXPECT_EQ(completions, 0);
}
