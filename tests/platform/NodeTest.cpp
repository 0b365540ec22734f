/*
 * Checks the display tree: the order of children and their moves between parents, bounds and hits
 * across transformed spaces, events on their way up, disposal, and the timing of a frame clip.
 * Small trees are built from named sprites, and the names of the children are read back as one
 * string, so that an order such as "bca" is compared in one step.
 */
#include "platform/display/FrameClip.h"
#include "platform/display/GpuStage.h"
#include "platform/display/Rectangle.h"
#include "platform/display/Sprite.h"
#include "platform/runtime/Error.h"
#include "platform/runtime/Loop.h"

#include <gmock/gmock.h>

using namespace platform;
using testing::ElementsAre;

namespace {

std::shared_ptr<Sprite> sprite(const std::string& name, const std::vector<std::shared_ptr<Node>>& children = {}) {
    auto result = create<Sprite>();
    result->setName(name);
    for (const auto& child : children)
        result->addChild(child);
    return result;
}

std::string names(const Container& container) {
    std::string result;
    for (const auto& child : container.children())
        result += child->name();
    return result;
}

// Rotations and scales leave small rounding errors, so the sides are compared with a tolerance.
void expectNear(const Rect& actual, const Rect& expected) {
    EXPECT_NEAR(actual.x, expected.x, 1e-9);
    EXPECT_NEAR(actual.y, expected.y, 1e-9);
    EXPECT_NEAR(actual.width, expected.width, 1e-9);
    EXPECT_NEAR(actual.height, expected.height, 1e-9);
}

} // namespace

TEST(Container, KeepsItsChildrenInOrder) {
    const auto a = sprite("a"), b = sprite("b"), c = sprite("c");
    const auto container = sprite("", {a, b, c});
    const auto other = sprite("", {sprite("d")});
    // The index is counted before the move: 3 is the end of three children, and since a is one of
    // them it lands on the last place, 2.
    container->addChildAt(a, 3);
    EXPECT_EQ(names(*container), "bca");
    container->setChildIndex(*a, 1);
    EXPECT_EQ(names(*container), "bac");
    // A child has one parent, so adding b here takes it out of container.
    other->addChildAt(b, 0);
    EXPECT_EQ(names(*container) + names(*other), "acbd");
    EXPECT_EQ(container->childIndex(*b), -1);
    EXPECT_TRUE(container->contains(*container));

    // Container is down to two children, so 3 lies beyond its end. The failed call must not tear b
    // from its present parent, as the last check shows.
    EXPECT_THROW(container->addChildAt(b, 3), Error);
    EXPECT_THROW(container->removeChildAt(2), Error);
    EXPECT_THROW(container->setChildIndex(*b, 0), Error);
    // Other is the parent of b, and adding it below b would close a circle.
    EXPECT_THROW(b->addChild(other), Error);
    EXPECT_EQ(b->parent(), other.get());
}

TEST(Container, SortsStablyByAnyComparison) {
    const auto container = sprite("", {sprite("b1"), sprite("a1"), sprite("b2"), sprite("a2")});
    // Only the first letter is compared, so "a1" before "a2" shows that equals keep their order.
    container->sortChildren([](const Node& a, const Node& b) { return a.name()[0] < b.name()[0]; });
    EXPECT_EQ(names(*container), "a1a2b1b2");
    // A comparison that is true both ways breaks the rules of std::sort, which may then do
    // anything. Here no child may get lost.
    container->sortChildren([](const Node&, const Node&) { return true; });
    EXPECT_EQ(container->numChildren(), 4u);
}

TEST(Node, HasBoundsInAnySpaceOfItsTree) {
    const auto box = create<Rectangle>(10, 20);
    const auto inner = sprite("", {box});
    const auto outer = sprite("", {inner});
    const auto aside = sprite("");
    outer->addChild(aside);
    box->setPosition(5, 0);
    box->setPivotX(10);
    box->setScaleX(2);
    // The pivot at 10 is scaled as well: the left edge is 5 - 10 * 2 = -15, and the width 10 * 2 =
    // 20.
    expectNear(box->bounds(*inner), {-15, 0, 20, 20});
    inner->setRotation(std::acos(-1) / 2);
    // A quarter turn maps (x, y) to (-y, x): y from 0 to 20 becomes x from -20 to 0, and x from
    // -15 to 5 becomes y.
    expectNear(box->bounds(*outer), {-20, -15, 20, 20});
    aside->setPosition(100, 0);
    expectNear(box->bounds(*aside), {-120, -15, 20, 20});
    // A scale of 0 cannot be inverted. Both nodes lie below outer, so the way between them needs
    // no transform of outer itself, and the result stays.
    outer->setScaleX(0);
    expectNear(box->bounds(*aside), {-120, -15, 20, 20});

    // A rectangle's width is set through its scale: 30 / 10 = 3.
    box->setWidth(30);
    EXPECT_DOUBLE_EQ(box->scaleX(), 3);
    inner->setClipRect(Rect{0, 0, 3, 4});
    expectNear(inner->bounds(*inner), {0, 0, 3, 4});
}

TEST(Node, IsHitWhereItIsTopmostAndTouchable) {
    const auto below = create<Rectangle>(20, 20);
    const auto above = create<Rectangle>(10, 10);
    const auto group = sprite("", {above});
    const auto stage = create<GpuStage>(Rect{0, 0, 100, 100});
    stage->addChild(below);
    stage->addChild(group);
    above->setAlpha(0);
    EXPECT_EQ(stage->hitTest({5, 5}), above.get());
    // The right edge is no part of a box: 10 already misses the box that is 10 wide, and 20 misses
    // the other.
    EXPECT_EQ(stage->hitTest({10, 5}), below.get());
    EXPECT_EQ(stage->hitTest({20, 5}), nullptr);
    group->setTouchable(false);
    EXPECT_EQ(stage->hitTest({5, 5}), below.get());
    group->setTouchable(true);
    group->setClipRect(Rect{0, 0, 4, 4});
    EXPECT_EQ(stage->hitTest({5, 5}), below.get());
    EXPECT_EQ(stage->hitTest({3, 3}), above.get());
    above->dispose();
    EXPECT_EQ(stage->hitTest({3, 3}), below.get());
    // No point can be mapped into a group without width, so the search passes it over.
    group->setScaleX(0);
    EXPECT_EQ(stage->hitTest({0, 0}), below.get());
}

TEST(Node, RaisesEventsThroughTheAncestorsItHad) {
    std::string heard;
    auto leaf = sprite("leaf");
    const auto middle = sprite("", {leaf});
    const auto top = sprite("", {middle});
    // Takes the tree apart and drops the last owner of the leaf while its listener still runs. The
    // dispatch has to hold the nodes and the path it began with, or middle would hear nothing.
    leaf->addEventListener("ping", [&] {
        middle->removeFromParent();
        leaf->removeFromParent();
        leaf.reset();
        heard += 'l';
    });
    middle->addEventListener("ping", [&](Event& event) {
        // Ends the way up, but the other listeners of this node still hear the event: "n" follows,
        // "t" does not.
        event.stopPropagation();
        heard += 'm';
    });
    middle->addEventListener("ping", [&] { heard += 'n'; });
    top->addEventListener("ping", [&] { heard += 't'; });
    Event event("ping", true);
    leaf->dispatchEvent(event);
    EXPECT_EQ(heard, "lmn");
}

TEST(Node, ReportsEachListenerThatFailsAndTellsTheOthers) {
    Loop loop;
    std::string heard;
    loop.uncaughtError.add([&](UncaughtError& error) {
        heard += 'e';
        error.isHandled = true;
    });
    const auto leaf = sprite("leaf");
    const auto top = sprite("", {leaf});
    for (const auto& node : {leaf, top}) {
        node->addEventListener("ping", [] { throw std::runtime_error("no"); });
        node->addEventListener("ping", [&] { heard += 'h'; });
    }
    leaf->dispatchEvent(Event("ping", true));
    // On each node the failing listener is reported first and the next one still called: "eh" for
    // leaf, "eh" for top.
    EXPECT_EQ(heard, "eheh");
}

TEST(Node, DisposedOfTwiceIsGoneOnce) {
    const auto leaf = sprite("leaf");
    const auto top = sprite("", {leaf});
    // Disposal takes the listeners away too, so the event sent to the disposed leaf below must not
    // arrive here.
    leaf->addEventListener("ping", [] { FAIL(); });
    top->dispose();
    top->dispose();
    EXPECT_TRUE(leaf->isDisposed());
    EXPECT_EQ(leaf->parent(), nullptr);
    Event event("ping");
    leaf->dispatchEvent(event);
}

TEST(FrameClip, TellsItsEndHoweverFarItIsAdvanced) {
    const auto texture = [] { return create<Texture>(create<Bitmap>(1, 1)); };
    const auto clip = create<FrameClip>(std::vector{texture(), texture(), texture()}, 10);
    int ends = 0;
    clip->addEventListener(FrameClip::complete, [&] { ++ends; });
    clip->setFrameDuration(1, 0.3);
    // Three frames at 10 a second last 0.1 each. With 0.3 for the middle one that makes 0.5, and
    // frame 1 runs from 0.1 to 0.4.
    EXPECT_DOUBLE_EQ(clip->totalTime(), 0.5);
    clip->advance(0.39);
    EXPECT_EQ(clip->currentFrame(), 1u);
    // Reaches 10.4, which is twenty rounds and 0.4, where the last frame begins. All the ends
    // passed in one step are told once.
    clip->advance(10.01);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(clip->currentFrame(), 2u);

    clip->setLooping(false);
    // Without looping the first step stops at the end and tells it, and the second adds nothing.
    // Going back to a frame makes the clip play again.
    clip->advance(10);
    clip->advance(10);
    EXPECT_EQ(ends, 2);
    EXPECT_TRUE(clip->isComplete());
    EXPECT_EQ(clip->currentFrame(), 2u);
    clip->setCurrentFrame(0);
    EXPECT_TRUE(clip->isPlaying());
}
