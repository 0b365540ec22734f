/*
 * Checks a flipbook, which shows one labelled clip at a time, and the animated element that plays
 * it. Ticks go to the element by hand, and the fixture's listener writes the name of each finished
 * animation to a list. At an end the listeners are told first and the callback comes last, which
 * decides who may start the next animation.
 */
#include "platform/runtime/Error.h"
#include "sorbel/display/element/VitrelAnimatedDisplayElement.h"

#include <gmock/gmock.h>

using namespace sorbel;
using platform::create;
using testing::ElementsAre;

namespace {

/// A flipbook with the labels "spin" and "stop", of two frames of 100 ms each.
class FlipBookTest : public testing::Test {
protected:
    FlipBookTest() {
        flipBook->addLabelWithFrameClip("spin", clip());
        flipBook->addLabelWithFrameClip("stop", clip());
        element->addEventListener(AnimationEvents::COMPLETE, [this](IDataEvent& event) {
            heard.push_back(event.get("animationName").text());
            EXPECT_EQ(event.get<VitrelAnimatedDisplayElement>("animatedObject"), element);
        });
    }

    static std::shared_ptr<platform::FrameClip> clip() {
        const auto texture = create<platform::Texture>(create<platform::Bitmap>(4, 4));
        return create<platform::FrameClip>(std::vector{texture, texture}, 10);
    }

    /// Ticks the element, and counts how often its clip began again.
    int plays(int ticks) {
        // The first play counts as 1. A frame number that falls while the clip still plays marks
        // another; at the final end the clip no longer plays, so that isn't counted.
        int count = 1;
        for (std::size_t before = 0; ticks > 0; --ticks) {
            element->onTick(100);
            // Fetched anew after each tick, since the child is whichever clip the current label
            // shows.
            const auto& shown = static_cast<platform::FrameClip&>(*flipBook->childAt(0));
            if (shown.currentFrame() < before && shown.isPlaying())
                ++count;
            before = shown.currentFrame();
        }
        return count;
    }

    std::shared_ptr<VitrelFlipBook> flipBook = create<VitrelFlipBook>();
    std::shared_ptr<VitrelAnimatedDisplayElement> element = create<VitrelAnimatedDisplayElement>(flipBook);
    std::vector<std::string> heard;
};

} // namespace

TEST_F(FlipBookTest, ShowsItsFirstLabelUntilItIsToldAnother) {
    EXPECT_EQ(flipBook->currentLabel(), "spin");
    flipBook->gotoLabel("stop");
    EXPECT_EQ(flipBook->currentLabel(), "stop");
    EXPECT_EQ(flipBook->numChildren(), 1u);
    // An unknown label doesn't throw but leaves the book empty, without a label or child, until a
    // known one is asked for. Adding a label twice does throw.
    flipBook->gotoLabel("nowhere");
    EXPECT_EQ(flipBook->currentLabel(), "");
    EXPECT_EQ(flipBook->numChildren(), 0u);
    EXPECT_THROW(flipBook->addLabelWithFrameClip("spin", clip()), platform::Error);
    flipBook->gotoLabel("spin");
    EXPECT_EQ(flipBook->numChildren(), 1u);
}

TEST_F(FlipBookTest, PlaysAnAnimationAgainAndReportsItsEndOnce) {
    element->startAnimation("stop", 3);
    // Three plays of two frames need six ticks. After five the frames were 1, 0, 1, 0, 1: two
    // restarts and no end yet. The sixth tick, in the next call, brings it.
    EXPECT_EQ(plays(5), 3);
    EXPECT_THAT(heard, ElementsAre());
    EXPECT_EQ(plays(5), 1);
    EXPECT_THAT(heard, ElementsAre("stop"));
    EXPECT_FALSE(element->isPlayingCurrentAnimation());

    // However long the tick, the end is heard.
    element->startAnimation("spin");
    // This tick is five times as long as the clip, yet the end is reported once.
    element->onTick(1000);
    EXPECT_THAT(heard, ElementsAre("stop", "spin"));
}

TEST_F(FlipBookTest, LoopsWithoutAnEnd) {
    element->startAnimation("spin", endless);
    // Each second tick returns to frame 0: ten restarts in 20 ticks, plus the first play.
    EXPECT_EQ(plays(20), 11);
    EXPECT_THAT(heard, ElementsAre());
}

TEST_F(FlipBookTest, OnlyTheCallbackCanGoOnToTheNextAnimation) {
    // What a listener starts doesn't last: the callback after it still finds nothing playing. The
    // animation begun in the callback goes on.
    element->addEventListener(AnimationEvents::COMPLETE, [this] { element->startAnimation("spin", endless); });
    element->startAnimation("stop", once, [this](IAnimatedDisplayElement&) {
        heard.push_back("callback");
        EXPECT_FALSE(element->isPlayingCurrentAnimation());
        element->startAnimation("spin", endless);
    });
    element->onTick(200);
    EXPECT_THAT(heard, ElementsAre("stop", "callback"));
    EXPECT_TRUE(element->isPlayingCurrentAnimation());
}

TEST_F(FlipBookTest, MayBeDisposedOfByWhoHearsOfItsEnd) {
    // Disposal by a listener must also cancel the callback that would follow, so "callback" is
    // never heard. The disposed element then answers 0 for its duration.
    element->addEventListener(AnimationEvents::COMPLETE, [this] { element->dispose(); });
    element->startAnimation("stop", once, [this](IAnimatedDisplayElement&) { heard.push_back("callback"); });
    element->onTick(200);
    EXPECT_THAT(heard, ElementsAre("stop"));
    EXPECT_EQ(element->getAnimationDuration(), 0);
}
