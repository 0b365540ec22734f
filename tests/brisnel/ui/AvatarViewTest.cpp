/*
 * Checks how an avatar switches between the poses of its layout, queues them and reports the end
 * of their animations, and how an effect removes itself when it has played. The layout is built
 * from flipbooks of known length, so that each expectation can be counted in frames. Tests drive
 * time by calling onTick themselves, and the fixture counts in ends how often animationComplete
 * was raised.
 */
#include "brisnel/ui/AvatarView.h"

#include "brisnel/ui/EffectView.h"
#include "sorbel/display/widget/WidgetFixture.h"

#include <gmock/gmock.h>

using namespace brisnel;
using platform::create;
using sorbel::WidgetFixture;
using testing::HasSubstr;

namespace {

// Both sequences have their own length, so that a container of two flipbooks can have a different
// longest one for each label.
std::string flipbook(const std::string& name, int animFrames, int otherFrames) {
    const auto sequence = [](const char* label, int frames) {
        std::string all;
        for (int frame = 0; frame < frames; ++frame)
            all += "<frame reference='face' duration='1'/>";
        return fmt::format("<sequence label='{}'>{}</sequence>", label, all);
    };
    return fmt::format("<flipbook name='{}' width='10' height='10' fps='10'><sequences>{}{}</sequences></flipbook>",
                       name, sequence("anim", animFrames), sequence("other", otherFrames));
}

/// Each frame of a flipbook takes 100 ms.
class AvatarViewTest : public WidgetFixture {
protected:
    AvatarViewTest() {
        // "sad" is the short flipbook alone: 2 frames of "anim", 8 of "other". "happy" holds both,
        // so its "anim" lasts 5 frames because of the long one, and its "other" 8 because of the
        // short one.
        startLayout(flipbook("short", 2, 8) + flipbook("long", 5, 1) +
                    "<container name='two'><children><child reference='short'/><child reference='long'/></children>"
                    "</container><container name='mascot'><children><child reference='short' name='sad'/>"
                    "<child reference='two' name='happy'/></children></container>");
        avatar = create<AvatarView>(build("mascot"));
        avatar->animationComplete.add([this] { ++ends; });
    }

    void tick(int frames) {
        for (; frames > 0; --frames)
            avatar->onTick(100);
    }
    bool isShown(const char* pose) { return avatar->element()->getChildElementByName(pose)->isVisible(); }

    std::shared_ptr<AvatarView> avatar;
    int ends = 0;
};

} // namespace

TEST_F(AvatarViewTest, ShowsOnePose) {
    EXPECT_EQ(avatar->name(), "mascot");
    EXPECT_EQ(avatar->numPoses(), 2u);
    // No pose is visible until the first changePose.
    EXPECT_FALSE(isShown("sad") || isShown("happy"));
    EXPECT_TRUE(avatar->changePose("happy"));
    EXPECT_TRUE(avatar->changePose("sad"));
    EXPECT_TRUE(isShown("sad"));
    EXPECT_FALSE(isShown("happy"));
    // An unknown pose is refused and logged, and the current one stays.
    EXPECT_FALSE(avatar->changePose("angry"));
    EXPECT_EQ(avatar->currentPoseName(), "sad");
    EXPECT_EQ(log.lines.back(), "AvatarView: Could not find animation name: angry");
}

TEST_F(AvatarViewTest, PlaysPosesOneAfterTheOther) {
    avatar->changePose("sad", "anim", once);
    // Also one that is shown already.
    avatar->nextPose("sad", "anim", once);
    // The repeat counts as a run of its own: "sad" takes 2 + 2 frames, so it is still there after
    // 3 ticks and has given way to "happy" after 6. The end is reported once, when the queue has
    // run out, and not between the poses.
    avatar->nextPose("happy", "anim", once);
    tick(3);
    EXPECT_EQ(avatar->currentPoseName(), "sad");
    EXPECT_TRUE(avatar->isCurrentPosePlayingAnimation());
    tick(3);
    EXPECT_EQ(avatar->currentPoseName(), "happy");
    EXPECT_EQ(ends, 0);
    tick(6);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(avatar->isCurrentPosePlayingAnimation());
}

TEST_F(AvatarViewTest, EndsWithItsLongestAnimation) {
    avatar->changePose("happy", "anim", once);
    // The short flipbook is through after 2 frames, but the pose ends with the long one after 5.
    tick(3);
    EXPECT_EQ(ends, 0);
    tick(3);
    EXPECT_EQ(ends, 1);
    // Interrupted by one in which another flipbook takes longest.
    avatar->changePose("happy", "anim", once);
    tick(1);
    // The interrupted run reports no end. The new one needs 8 frames, so 7 ticks are too few and 9
    // are enough.
    avatar->changePose("happy", "other", once);
    tick(7);
    EXPECT_EQ(ends, 1);
    tick(2);
    EXPECT_EQ(ends, 2);
}

TEST_F(AvatarViewTest, TellsOfTheEndOfAnAnimationThatAnotherPoseHides) {
    avatar->changePose("happy", "anim", once);
    // A pose without an animation hides "happy" but does not stop it: its 5 frames run on unseen
    // and still report their end.
    avatar->changePose("sad");
    tick(7);
    EXPECT_EQ(ends, 1);
    EXPECT_TRUE(isShown("sad"));
}

TEST_F(AvatarViewTest, LeavesAnEndlessAnimationForAPoseWithout) {
    // Without "once" the animation repeats, so waiting for its end would block the queue for good.
    // As "sad" plays nothing, the next pose comes at once.
    avatar->changePose("happy", "anim");
    avatar->changePose("sad");
    EXPECT_FALSE(avatar->isCurrentPosePlayingAnimation());
    avatar->nextPose("happy", "anim", once);
    EXPECT_EQ(avatar->currentPoseName(), "happy");
    avatar->nextPose("sad", "anim");
    // A direct change drops the queued "sad", which would otherwise follow after 5 frames and be
    // current after 7 ticks.
    avatar->changePose("happy", "anim", once);
    tick(7);
    EXPECT_EQ(avatar->currentPoseName(), "happy");
}

TEST_F(AvatarViewTest, PlaysAnEffectToItsEnd) {
    const auto play = [](double speed) {
        return create<EffectView>(
            create<sorbel::AssetReference>("demo", "long"),
            EffectView::Play{.animation = "anim", .speed = speed, .atEnd = EffectView::AtEnd::dispose});
    };
    const auto ticksOf = [](EffectView& effect) {
        int ticks = 0;
        // The limit ends the loop for an effect that never disposes of itself. The tick that
        // disposes of it is counted.
        for (; !effect.isDisposed() && ticks < 100; ++ticks)
            effect.onTick(60);
        return ticks;
    };
    // The animation lasts 500 ms. With ticks of 60 ms, 8 make 480 and the ninth passes the end; at
    // double speed 250 ms are passed by the fifth.
    EXPECT_EQ(ticksOf(*play(1)), 9);
    EXPECT_EQ(ticksOf(*play(2)), 5);
    // At speed 0 the effect would not come to an end by itself. Aborting takes hold at the next
    // tick, not within the call.
    const auto aborted = play(0);
    aborted->abort();
    EXPECT_EQ(ticksOf(*aborted), 1);
}
