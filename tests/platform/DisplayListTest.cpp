/*
 * Draws small scenes into a headless window and reads single pixels back, then sends simulated
 * touches and keys through the same window. The fixture joins a stepped clock, a loop, a native
 * stage and a display list, so frames come only when a test advances the loop. Tests on kept
 * pictures count them with Node::nextPicture or compare the window with a fresh drawing. Others
 * refuse textures or contexts for a while and check that the display list recovers. Touch tests
 * gather what is heard in a string, which shows the order as well as the content.
 */
#include "platform/display/DisplayList.h"

#include "Refusals.h"
#include "platform/display/Gesture.h"
#include "platform/display/Image.h"
#include "platform/display/NativeStage.h"
#include "platform/display/Rectangle.h"
#include "platform/display/RenderTexture.h"
#include "platform/display/SimulatedInput.h"
#include "platform/display/Sprite.h"
#include "platform/runtime/Application.h"
#include "platform/runtime/Device.h"

#include <SDL_events.h>
#include <SDL_render.h>
#include <gmock/gmock.h>

#include <cmath>
#include <cstring>

using namespace platform;

namespace {

constexpr std::uint32_t red = 0xFF0000;
constexpr std::uint32_t green = 0x00FF00;
constexpr std::uint32_t blue = 0x0000FF;
constexpr std::uint32_t black = 0;
constexpr std::uint32_t white = 0xFFFFFF;

/// A window of 100 by 80 pixels, with a display list of 50 by 40 units.
class DisplayListTest : public testing::Test {
protected:
    DisplayListTest() {
        loop.advance(20);
        // The stage of 50 by 40 units fills a viewport of 100 by 80 pixels, so a unit is two
        // pixels. A box from x 5 to 15 covers the pixels 10 to 29. Boxes and nodes below the root
        // are placed in units, while at() and the simulated input take pixels.
        list->stage()->setStageSize(50, 40);
        list->start();
    }

    std::uint32_t at(int x, int y) { return native->picture()->colorAt(x, y); }

    std::shared_ptr<Rectangle> box(double x, double y, double width, double height, std::uint32_t color) {
        const auto result = create<Rectangle>(width, height, color);
        result->setPosition(x, y);
        root->addChild(result);
        return result;
    }

    // The order of these members matters. The replacement and the loop refer to the clock, and the
    // list is given the native stage and a function that reads root, so each is built before what
    // uses it and destroyed after it.
    SteppedClock clock;
    Clock::Replacement replacement{clock};
    Loop loop{&clock};
    std::shared_ptr<NativeStage> native = create<NativeStage>(100, 80, NativeStage::Visibility::headless);
    std::shared_ptr<Sprite> root = create<Sprite>();
    std::shared_ptr<DisplayList> list = create<DisplayList>([this] { return root; }, native, Rect{0, 0, 100, 80});
};

} // namespace

TEST_F(DisplayListTest, ShowsAllOfAWindowThatHasGrown) {
    native->addChild(create<Rectangle>(300, 200, green));
    // Children of the native stage are measured in pixels, so this rectangle fills the new size
    // exactly. The pixels at 295 lie outside the old window.
    simulated::resize(*native, 300, 200);
    loop.advance(50);
    EXPECT_EQ(at(5, 5), green);
    EXPECT_EQ(at(295, 5), green);
    EXPECT_EQ(at(295, 195), green);
}

TEST_F(DisplayListTest, DrawsNodesOverEachOther) {
    box(0, 0, 10, 10, red);
    box(5, 0, 10, 10, blue)->setAlpha(0.5);
    const auto overlay = create<Rectangle>(4, 4, green);
    native->addChild(overlay);
    EXPECT_EQ(at(8, 8), red);
    // Pixel 12 is unit 6, where both boxes lie: half of the red and half of the blue remain. Pixel
    // 22 is unit 11, where only the blue box lies, half over black. The overlay is in pixels and
    // covers just the first four.
    EXPECT_EQ(at(12, 2), 0x7F0080u);
    EXPECT_EQ(at(22, 2), 0x000080u);
    EXPECT_EQ(at(2, 2), green);
    EXPECT_EQ(at(40, 40), black);
}

TEST_F(DisplayListTest, BlendsAsTheModeSays) {
    struct Case {
        const char* mode;
        std::uint32_t below, above, expected;
    };
    // Multiply works on each channel: 0x80 by 0xFF gives 0x80, 0xFF by 0x80 gives 0x80, and 0
    // stays 0. Mode names are case-sensitive: "Screen" is no screen, which would give 0xFF00FF
    // here, but lets the opaque blue cover the red.
    for (const Case& test : {Case{"add", red, 0x000080, 0xFF0080}, Case{"multiply", 0x80FF00, 0xFF8080, 0x808000},
                             Case{"screen", red, green, 0xFFFF00}, Case{"erase", red, white, black},
                             Case{"none", red, blue, blue}, Case{"Screen", red, blue, blue}}) {
        root->removeChildren();
        box(0, 0, 10, 10, test.below);
        box(0, 0, 10, 10, test.above)->setBlendMode(test.mode);
        EXPECT_EQ(at(5, 5), test.expected) << test.mode;
    }
}

TEST_F(DisplayListTest, ShowsRegionsInTheirFrames) {
    const auto bitmap = create<Bitmap>(8, 4, red);
    // Adding full green to the right half turns it yellow, so the two halves of the bitmap can be
    // told apart.
    for (int y = 0; y < 4; ++y)
        for (int x = 4; x < 8; ++x)
            bitmap->pixel(x, y)[1] = 0xFF;
    const auto whole = create<Texture>(bitmap);
    // The region is the yellow half. Its frame starts 3 units to the left of it and is 10 wide, so
    // the image measures 10 and the pixels show from unit 3 to 7. Pixel 10 is unit 5, inside;
    // pixel 4 is unit 2, in the empty margin. The tint halves only blue, which yellow lacks.
    const auto image = create<Image>(create<Texture>(whole, Rect{4, 0, 4, 4}, Rect{-3, 0, 10, 10}));
    image->setColor(0xFFFF80);
    root->addChild(image);
    EXPECT_DOUBLE_EQ(image->width(), 10);
    EXPECT_EQ(at(10, 4), 0xFFFF00u);
    EXPECT_EQ(at(4, 4), black);

    // The region draws from the pixels of the whole texture, so disposing of the whole empties the
    // image too.
    whole->dispose();
    EXPECT_EQ(at(10, 4), black);
}

TEST_F(DisplayListTest, KeepsTheFlattenedPictureUntilFlattenedAgain) {
    const auto group = create<Sprite>();
    const auto inner = create<Rectangle>(10, 10, red);
    group->addChild(inner);
    root->addChild(group);
    group->flatten();
    // The new colour stays unseen because the picture was taken before it, but the group's own
    // position still applies. Touches go on reaching the real children, as the hit test shows.
    inner->setColor(green);
    group->setX(10);
    EXPECT_EQ(at(25, 5), red);
    EXPECT_EQ(group->hitTest({5, 5}), inner.get());
    // The clip is in the group's own units. With the group at 10 it ends at unit 15, which is
    // pixel 30, so pixel 32 is cut off.
    group->setClipRect(Rect{0, 0, 5, 5});
    EXPECT_EQ(at(32, 5), black);
    group->flatten();
    EXPECT_EQ(at(25, 5), green);
}

TEST_F(DisplayListTest, CopiesOnlyWhatHasNotChanged) {
    const auto left = create<Sprite>();
    const auto right = create<Sprite>();
    const auto moving = create<Rectangle>(5, 5, red);
    left->addChild(create<Rectangle>(5, 5, green));
    right->addChild(moving);
    root->addChild(left);
    root->addChild(right);
    right->setX(20);
    EXPECT_EQ(at(42, 2), red);
    // Only the right branch changes here, and the left one must still appear. Further down the
    // left one moves while the right one rests, so a copied branch is checked on either side of a
    // changed one.
    moving->setX(10);
    EXPECT_EQ(at(2, 2), green);
    EXPECT_EQ(at(42, 2), black);
    EXPECT_EQ(at(62, 2), red);
    left->setY(10);
    EXPECT_EQ(at(2, 2), black);
    EXPECT_EQ(at(2, 22), green);
    EXPECT_EQ(at(62, 2), red);
}

TEST_F(DisplayListTest, LeavesOutEveryOtherPictureOfScenery) {
    const auto cloud = box(0, 0, 10, 10, white);
    const auto ball = box(0, 20, 10, 10, red);
    bool isCloudMoving = false, isBallMoving = false;
    list->stage()->addEventListener(FrameEvent::enterFrame, [&] {
        {
            // The mark lasts as long as this object. The inner braces end it before the ball
            // moves, so that the ball's change does not count as scenery.
            const Node::Scenery scenery(true);
            cloud->setX(cloud->x() + isCloudMoving);
        }
        ball->setX(ball->x() + isBallMoving);
    });
    // Gives the number of pictures begun during so many frames at 60 a second. Twenty frames are
    // about 333 ms.
    const auto picturesInFrames = [&](int frames) {
        const std::uint64_t first = Node::nextPicture();
        loop.advance(frames * 1000. / 60);
        return Node::nextPicture() - first;
    };
    // Lets the pictures that the setup itself has caused pass before anything is counted.
    picturesInFrames(10);
    EXPECT_EQ(picturesInFrames(20), 0u);
    isCloudMoving = true;
    // Scenery alone brings a picture in every other frame, 10 of 20. Once the ball moves too, each
    // frame needs one, and the cloud adds none of its own.
    EXPECT_EQ(picturesInFrames(20), 10u);
    isBallMoving = true;
    EXPECT_EQ(picturesInFrames(20), 20u);
    isCloudMoving = false;
    EXPECT_EQ(picturesInFrames(20), 20u);
}

TEST_F(DisplayListTest, DrawsNoPictureForWhatMovesUnseen) {
    const auto group = create<Sprite>();
    const auto inner = create<Sprite>();
    const auto ball = create<Rectangle>(10, 10, red);
    inner->addChild(ball);
    group->addChild(inner);
    root->addChild(group);
    // Waits first, so that pictures due from earlier changes are over, and then tells whether the
    // change alone has brought a new one.
    const auto isDrawnFor = [&](const std::function<void()>& change) {
        loop.advance(100);
        const std::uint64_t before = Node::nextPicture();
        change();
        loop.advance(100);
        return Node::nextPicture() != before;
    };
    EXPECT_TRUE(isDrawnFor([&] { group->setVisible(false); }));
    EXPECT_FALSE(isDrawnFor([&] { ball->setX(20); }));
    EXPECT_TRUE(isDrawnFor([&] { group->setVisible(true); }));
    EXPECT_EQ(at(45, 5), red);
    // All of that between two pictures.
    EXPECT_TRUE(isDrawnFor([&] {
        // Visibility ends as it began, so comparing only the two ends would find no change in the
        // group. The move made while it was hidden must still bring a picture.
        group->setVisible(false);
        ball->setX(0);
        group->setVisible(true);
    }));
    EXPECT_EQ(at(5, 5), red);
    EXPECT_EQ(at(45, 5), black);
}

TEST_F(DisplayListTest, KeepsWhatStandsStillAsOnePicture) {
    box(0, 0, 50, 40, white);
    const auto shade = box(10, 10, 20, 20, black);
    shade->setAlpha(0.3);
    const auto ball = box(0, 0, 4, 4, red);
    // The ball moves, so the window is drawn now, and what is below may have been kept.
    const auto drawNext = [&] {
        // Wraps at 40, which keeps the ball of 4 units inside the stage of 50 while it changes in
        // each frame.
        ball->setX(std::fmod(ball->x() + 1, 40));
        loop.advance(1000. / 60);
    };
    // Compares what the window shows with the same stage drawn anew by a separate painter, byte
    // for byte. A kept picture that is stale, or blended in a second time, would differ below the
    // translucent shade.
    const auto isWhole = [&] {
        drawNext();
        const auto shown = create<Bitmap>(100, 80);
        // The last argument is the length of a row in bytes: 100 pixels of 4 bytes.
        SDL_RenderReadPixels(native->renderer().handle(), nullptr, SDL_PIXELFORMAT_RGBA32, shown->pixel(0, 0), 400);
        Painter whole;
        whole.begin();
        list->stage()->draw(whole, {list->stage()->toPixels(), 1, "normal"});
        const auto wanted = native->renderer().capture(whole.drawing());
        return std::memcmp(shown->pixel(0, 0), wanted->pixel(0, 0), 4 * 100 * 80) == 0;
    };
    const auto areWhole = [&](int pictures) {
        bool areAll = true;
        while (pictures-- > 0)
            areAll &= isWhole();
        return areAll;
    };
    EXPECT_TRUE(areWhole(30));
    // Changes something that has stood still for 30 pictures, so whatever was kept of it must be
    // given up.
    shade->setAlpha(0.6);
    EXPECT_TRUE(areWhole(30));
    native->recreateContext();
    {
        // With no new textures to be had, drawing must go on without a kept picture. The count
        // above zero proves that textures were asked for and refused. The refusal ends with this
        // block, and the comparison after it runs with textures available again.
        const Refusals noRoom(Refusals::Call::makeTexture, Refusals::all);
        for (int picture = 0; picture < 25; ++picture)
            drawNext();
        EXPECT_GT(noRoom.count(), 0);
    }
    EXPECT_TRUE(areWhole(30));
}

TEST_F(DisplayListTest, DrawsThroughMaskTextures) {
    // The mask brings no colour of its own, because its source factor is zero, and multiplies what
    // lies below by its alpha. An opaque mask therefore leaves the red as it is. It has to be
    // drawn after the content, since it works on what is already there.
    BlendMode::add("mask", BlendFactor::zero, BlendFactor::sourceAlpha);
    const auto content = create<Rectangle>(10, 10, red);
    const auto mask = create<Rectangle>(5, 10);
    mask->setBlendMode("mask");
    const auto hole = create<Rectangle>(5, 10);
    hole->setAlpha(0);
    const auto texture = create<RenderTexture>(10, 10, 2);
    texture->draw([&](Painter& painter, const DrawState& state) {
        content->draw(painter, state);
        mask->draw(painter, state);
    });
    root->addChild(create<Image>(texture));
    EXPECT_EQ(at(5, 5), red);
    content->setColor(green);
    texture->draw(*content);
    EXPECT_EQ(at(15, 5), green);
}

TEST_F(DisplayListTest, ComesBackFromALostContext) {
    root->addChild(create<Image>(create<Texture>(create<Bitmap>(10, 10, red))));
    EXPECT_EQ(at(5, 5), red);
    int told = 0;
    // A lost context is announced once, and the image shows again without being made anew by the
    // test.
    list->contextCreated.add([&] { ++told; });
    native->recreateContext();
    EXPECT_EQ(told, 1);
    EXPECT_EQ(at(5, 5), red);
}

TEST_F(DisplayListTest, StandsStillUntilTheGpuLetsItHaveAContext) {
    root->addChild(create<Image>(create<Texture>(create<Bitmap>(10, 10, red))));
    int frames = 0;
    list->stage()->addEventListener(FrameEvent::enterFrame, [&] { ++frames; });
    {
        // Two attempts at a context fail. No frame event may come until one succeeds, and the
        // count afterwards shows that the attempts were repeated without any help from the test.
        const Refusals busy(Refusals::Call::makeGpuContext, 2);
        native->recreateContext();
        loop.advance(90);
        EXPECT_EQ(frames, 0);
        // Nothing that is made meanwhile is lost.
        root->addChild(create<Image>(create<Texture>(create<Bitmap>(5, 5, green))));
        loop.advance(1000);
        EXPECT_EQ(busy.count(), 2);
    }
    EXPECT_GT(frames, 0);
    // The green square covers 10 pixels and the red one 20, so pixel 5 shows the texture made
    // without a context and pixel 15 the one made before.
    EXPECT_EQ(at(5, 5), green);
    EXPECT_EQ(at(15, 5), red);
}

TEST_F(DisplayListTest, ShowsAPictureAsSoonAsTheGpuHasRoomForIt) {
    const Refusals noRoom(Refusals::Call::makeTexture, 3);
    root->addChild(create<Image>(create<Texture>(create<Bitmap>(10, 10, red))));
    loop.advance(100);
    // From here on the scene does not change. A higher number after the second wait can only come
    // from the texture that has at last been made.
    const std::uint64_t before = Node::nextPicture();
    loop.advance(1000);
    EXPECT_EQ(noRoom.count(), 3);
    EXPECT_GT(Node::nextPicture(), before) << "Nothing else brings the picture that shows it";
    EXPECT_EQ(at(5, 5), red);
}

TEST_F(DisplayListTest, BringsTouchesToTheirTarget) {
    std::string heard;
    const auto listenAt = [&heard](Node& node) {
        node.addEventListener(TouchEvent::touch, [&](TouchEvent& event) {
            const Touch* touch = event.touchOn(node);
            // The phase's number picks the letter, so the letters must stand in the order of
            // TouchPhase: h for hover, b for began, m for moved, e for ended, and l for a touch
            // that is taken away. The x that follows is in units, so pixel 10 is heard as 5.
            heard += node.name() + (touch ? "hbmel"[static_cast<int>(touch->phase)] : '-');
            if (touch)
                heard += std::to_string(static_cast<int>(touch->position.x)) + ' ';
        });
    };
    const auto button = create<Sprite>();
    button->setName("B");
    root->setName("R");
    const auto face = create<Rectangle>(10, 10, red);
    button->addChild(face);
    root->addChild(button);
    listenAt(*button);
    listenAt(*root);

    simulated::mouse(TouchPhase::began, {10, 10});
    loop.advance(20);
    // The face is changed for another one while the finger is on it.
    face->removeFromParent();
    // Two moves within one frame are heard as one, at the last place: pixel 60 is unit 30. Button
    // and root keep the touch although the face it began on is gone.
    simulated::mouse(TouchPhase::moved, {50, 10});
    simulated::mouse(TouchPhase::moved, {60, 10});
    simulated::mouse(TouchPhase::ended, {60, 10});
    loop.advance(20);
    EXPECT_EQ(heard, "Bb5 Rb5 Bm30 Rm30 Be30 Re30 ");

    heard.clear();
    button->addChild(face);
    // This rectangle is a child of the native stage and lies over the whole display list, so the
    // tap ends there and neither listener hears it.
    const auto alert = create<Rectangle>(100, 80);
    native->addChild(alert);
    simulated::mouse(TouchPhase::began, {10, 10});
    simulated::mouse(TouchPhase::ended, {10, 10});
    loop.advance(20);
    EXPECT_EQ(heard, "");
    alert->removeFromParent();

    simulated::mouse(TouchPhase::began, {10, 10});
    loop.advance(20);
    // Stopping the list takes the touch from its listeners at its last place, which gives the l,
    // not an e.
    list->stop();
    EXPECT_EQ(heard, "Bb5 Rb5 Bl5 Rl5 ");
}

TEST_F(DisplayListTest, AFingerThatDoesNothingGivesWayToTheNext) {
    std::string heard;
    const auto follow = [&heard](Node& node, char name, bool isButton) {
        node.addEventListener(TouchEvent::touch, [&heard, &node, name, isButton](TouchEvent& event) {
            heard += name;
            heard += "hbmel"[static_cast<int>(event.touchOn(node)->phase)];
            if (isButton)
                event.markAsPress();
        });
    };
    follow(*box(0, 0, 20, 40, green), 'L', false);
    follow(*box(30, 0, 10, 10, red), 'B', true);
    const auto touch = [&](int id, TouchPhase phase, Point pixel) { simulated::finger(*native, id, phase, pixel); };

    constexpr Point board{10, 60}, button{70, 10};
    touch(1, TouchPhase::began, board);
    touch(2, TouchPhase::began, button);
    touch(2, TouchPhase::ended, button);
    touch(1, TouchPhase::ended, board);
    loop.advance(20);
    // The finger on the board claimed no press, so it loses its touch when the second one comes
    // down, and its own lifting is no longer heard.
    EXPECT_EQ(heard, "LbLlBbBe");

    heard.clear();
    touch(2, TouchPhase::began, button);
    touch(1, TouchPhase::began, board);
    touch(1, TouchPhase::ended, board);
    touch(2, TouchPhase::ended, button);
    loop.advance(20);
    // The other way round, the button has marked its touch as a press. The second finger is
    // ignored until the first is lifted.
    EXPECT_EQ(heard, "BbBe");

    heard.clear();
    touch(1, TouchPhase::began, button);
    // Even a press gives way when its finger has rested for three seconds.
    loop.advance(3000);
    touch(2, TouchPhase::began, board);
    loop.advance(20);
    EXPECT_EQ(heard, "BbBlLb");
}

TEST_F(DisplayListTest, WhatHasJustComeOrGoneTakesNoTouchYet) {
    constexpr Point here{20, 10}, elsewhere{80, 10};
    const Node* const ground = box(0, 0, 50, 40, green).get();
    simulated::mouse(TouchPhase::began, here);
    simulated::mouse(TouchPhase::ended, here);
    loop.advance(20);
    // Shortly after a tap, uncovering blocks only the neighbourhood of that tap, while 60 pixels
    // away the ground can be touched at once. Covering, further down, blocks touches away from the
    // tap as well. Both blocks are over after 300 ms.
    native->touchInput().uncover();
    EXPECT_EQ(native->nodeAt(here), nullptr) << "the second tap of two";
    EXPECT_EQ(native->nodeAt(elsewhere), ground);
    loop.advance(300);
    EXPECT_EQ(native->nodeAt(here), ground);

    native->touchInput().cover();
    EXPECT_EQ(native->nodeAt(elsewhere), nullptr);
    loop.advance(300);
    EXPECT_EQ(native->nodeAt(elsewhere), ground);
}

TEST_F(DisplayListTest, BearsTheMouseWhereNothingIs) {
    box(0, 0, 5, 5, red);
    // Only the first place is on the box, which ends at pixel 10; the others find no node. Nothing
    // is compared here, so the test passes by getting to its end.
    for (const double x : {5, 50, 60})
        simulated::mouse(TouchPhase::hover, {x, 5});
    simulated::mouse(TouchPhase::began, {50, 50});
    simulated::mouse(TouchPhase::ended, {50, 50});
    loop.advance(20);
}

TEST_F(DisplayListTest, RecognisesGesturesOfOneFinger) {
    std::string heard;
    const auto note = [&](const char* what, double x) { heard += what + std::to_string(static_cast<int>(x)) + ' '; };
    // Each step gets a frame of its own. Moves within one frame would be merged, and the gestures
    // would see only the last.
    const auto drag = [&](double y, std::initializer_list<double> way) {
        simulated::mouse(TouchPhase::began, {10, y});
        loop.advance(20);
        for (const double x : way) {
            simulated::mouse(TouchPhase::moved, {x, y});
            loop.advance(20);
        }
    };
    const auto lift = [&](Point pixel) {
        simulated::mouse(TouchPhase::ended, pixel);
        loop.advance(20);
        // Hands out what was heard and empties it for the next drag.
        return std::exchange(heard, "");
    };
    const auto handle = box(0, 0, 50, 10, red);
    const auto swipe = create<SwipeGesture>(handle);
    swipe->swiped.add(
        [&](SwipeGesture::Direction direction) { heard += direction == SwipeGesture::Direction::right ? 'R' : '?'; });
    drag(10, {30, 70});
    EXPECT_EQ(lift({70, 10}), "R");

    // Pixels are reported, of which two are a unit here.
    const auto pan = create<PanGesture>(root, &Point::x);
    pan->began.add([&](double way) { note("b", way); });
    pan->changed.add([&](double way) { note("c", way); });
    pan->ended.add([&] { heard += 'e'; });
    drag(10, {20, 30, 70});
    // The drag begins at pixel 10. The step to 20 is too short to start a pan, the one to 30
    // reports the whole way of 20, and the one to 70 reports the 40 since then.
    EXPECT_EQ(lift({70, 10}), "b20 c40 e") << "the swipe has lost the touch to what drags";

    const auto knob = create<HoldGesture>(box(0, 20, 50, 10, green));
    knob->began.add([&](Point place) { note("B", place.x); });
    knob->moved.add([&](Point place) { note("C", place.x); });
    knob->ended.add([&] { heard += 'E'; });
    drag(50, {70, 130});
    // A hold starts without any movement and reports places in units, so pixel 70 is 35. It keeps
    // the touch past the edge, since pixel 130 gives 65 on a box of 50, and the pan on the root
    // hears nothing of it.
    EXPECT_EQ(lift({130, 50}), "B5 C35 C65 E");

    drag(10, {30});
    list->stop();
    // Stopping the list in the middle of a pan still reports its end, so what has begun is also
    // ended.
    EXPECT_EQ(heard, "b20 e");
}

TEST_F(DisplayListTest, AHeldKeyIsPressedOnce) {
    int presses = 0;
    native->addEventListener(KeyEvent::keyDown, [&](KeyEvent& event) {
        ++presses;
        event.preventDefault();
    });
    SDL_Event event{};
    event.type = SDL_KEYDOWN;
    event.key.keysym.sym = KeyEvent::back;
    // Pushes one real press and two repeats, of which only the first, with a repeat of zero, may
    // be heard. SDL copies each event into its queue, so the same variable can serve for all
    // three.
    for (event.key.repeat = 0; event.key.repeat < 3; ++event.key.repeat)
        SDL_PushEvent(&event);
    loop.advance(20);
    EXPECT_EQ(presses, 1);
    EXPECT_FALSE(loop.isStopped());
}

TEST_F(DisplayListTest, LeavesByTheBackKeyUnlessPrevented) {
    Device::current() = Device::of(Device::Profile::android);
    constexpr int escape = 27;
    // The escape key arrives as the back key. As long as the listener prevents the default, the
    // loop goes on; without it the same key stops the loop and announces the closing.
    const EventDispatcher::Listener keep = [](KeyEvent& event) {
        EXPECT_EQ(event.keyCode(), KeyEvent::back);
        event.preventDefault();
    };
    native->addEventListener(KeyEvent::keyDown, keep);
    simulated::key(escape);
    loop.advance(250);
    EXPECT_FALSE(loop.isStopped());
    native->removeEventListener(KeyEvent::keyDown, keep);
    bool isClosing = false;
    const EventDispatcher::Listener listener = [&] { isClosing = true; };
    Application::current().addEventListener(Application::closing, listener);
    simulated::key(escape);
    loop.advance(20);
    EXPECT_TRUE(loop.isStopped());
    EXPECT_TRUE(isClosing);
    // The application is reached through a static function and may outlast this test, while the
    // listener writes to a local variable.
    Application::current().removeEventListener(Application::closing, listener);
}
