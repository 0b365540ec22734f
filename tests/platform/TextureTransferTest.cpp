/*
 * Sends a picture of 1000 by 2500 pixels to a texture in pieces, one per frame, and compares what
 * the stage then draws with the original. The fixture starts the transfer in its constructor, so
 * each test begins with nothing sent yet and drives it through the loop or by calling onFrame()
 * itself. Other tests recreate the context, after which the picture is read again through the
 * callback given to the root, and count frames to see whether drawing waits for it.
 */
#include "platform/display/TextureTransfer.h"

#include "Refusals.h"
#include "platform/display/GpuStage.h"
#include "platform/display/Image.h"
#include "platform/display/NativeStage.h"

#include <gtest/gtest.h>

#include <future>

using namespace platform;

namespace {

constexpr int width = 1000;
constexpr int height = 2500;

/// 10 MB, of which no two rows are alike.
std::shared_ptr<Bitmap> largePicture() {
    auto bitmap = create<Bitmap>(width, height, 0);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            // A row number needs two bytes, as it goes up to 2499: row 300 gives 44 and 1, and
            // without the second byte it would equal row 44.
            bitmap->pixel(x, y)[0] = static_cast<std::uint8_t>(y);
            bitmap->pixel(x, y)[1] = static_cast<std::uint8_t>(y / 256);
            bitmap->pixel(x, y)[2] = static_cast<std::uint8_t>(x);
        }
    return bitmap;
}

/// A window in real time, and the large picture on its way to it.
class TextureTransferTest : public testing::Test {
protected:
    TextureTransferTest() {
        stage->addEventListener(FrameEvent::enterFrame, [this] { ++frames; });
        TextureTransfer::send(root, [this] { isSent = true; });
    }

    bool waitForFrame() {
        // The count is copied when the call is made, so a frame from before doesn't satisfy it.
        return loop.runUntil([this, before = frames] { return frames > before; }, 10'000);
    }
    void show() {
        // A failed ASSERT leaves this helper but not the test that called it.
        ASSERT_TRUE(loop.runUntil([this] { return isSent; }, 10'000));
        stage->addChild(create<Image>(create<Texture>(root, 1)));
    }
    bool isShown() const {
        const auto shown = stage->picture();
        const auto expected = largePicture();
        // The end is the start of the row after the last, so this relies on rows that follow each
        // other without gaps.
        return std::equal(expected->pixel(0, 0), expected->pixel(0, height), shown->pixel(0, 0));
    }

    // Members go in reverse order: the root first, then the stage, and the loop last. The root's
    // callback uses find, which therefore stands before it.
    Loop loop;
    std::shared_ptr<NativeStage> stage = create<NativeStage>(width, height, NativeStage::Visibility::headless);
    int frames = 0;
    bool isSent = false;
    /// What reading the picture again begins with, on another thread.
    std::function<void()> find = [] {};
    std::shared_ptr<TextureRoot> root = create<TextureRoot>(largePicture(), [this] {
        find();
        return largePicture();
    });
};

} // namespace

TEST_F(TextureTransferTest, SendsALargePictureOverSomeFrames) {
    // The loop doesn't run here, so each onFrame() sends one piece, and the third completes the
    // picture.
    for (const bool isLast : {false, false, true}) {
        stage->renderer().transfer().onFrame();
        EXPECT_EQ(isSent, isLast);
    }
    show();
    EXPECT_TRUE(isShown());
}

TEST_F(TextureTransferTest, IsSentWhenTheGpuHasRoomForIt) {
    const Refusals noRoom(Refusals::Call::makeTexture, 3);
    show();
    EXPECT_EQ(noRoom.count(), 3);
    EXPECT_TRUE(isShown());
}

TEST_F(TextureTransferTest, KeepsNobodyWaitingWhenTheGpuHasNoRoom) {
    {
        // show() waits for isSent, so the callback has to come even though no texture can be made.
        // The picture itself follows once the refusals end with this block.
        const Refusals noRoom(Refusals::Call::makeTexture, Refusals::all);
        show();
    }
    loop.advance(1000);
    EXPECT_TRUE(isShown());
}

TEST_F(TextureTransferTest, MayEndInTheMiddle) {
    // One piece of three is sent when the root goes. There is nothing to expect but that the rest
    // of the transfer and the teardown cope with it.
    stage->renderer().transfer().onFrame();
    root.reset();
}

TEST_F(TextureTransferTest, EverythingWaitsForLostPictures) {
    show();
    std::promise<void> disk;
    // A std::function must be copyable and a plain future isn't, hence share().
    find = [isAwake = disk.get_future().share()] { isAwake.wait(); };
    stage->recreateContext();
    const int before = frames;
    int touches = 0;
    stage->addEventListener(TouchEvent::touch, [&] { ++touches; });
    stage->touchInput().add(0, TouchPhase::began, {5, 5});
    loop.advance(50);
    // The context is lost a second time while the first reading still waits for the disk.
    stage->recreateContext();
    loop.advance(50);
    EXPECT_EQ(frames, before);
    disk.set_value();
    EXPECT_TRUE(waitForFrame());
    EXPECT_EQ(touches, 0);
    EXPECT_TRUE(isShown());
}

TEST_F(TextureTransferTest, NobodyWaitsForLostPicturesThatDoNotShow) {
    ASSERT_TRUE(loop.runUntil([this] { return isSent; }, 10'000));
    std::promise<void> disk;
    find = [isAwake = disk.get_future().share()] { isAwake.wait(); };
    stage->recreateContext();
    EXPECT_TRUE(waitForFrame());
    // It shows now, and the first picture with it has no hole.
    stage->addChild(create<Image>(create<Texture>(root, 1)));
    EXPECT_TRUE(waitForFrame());
    loop.advance(50);
    // The first 50 ms let the frames that are still due pass, so the count is taken when the stage
    // already stands still.
    const int before = frames;
    loop.advance(50);
    EXPECT_EQ(frames, before);
    disk.set_value();
    EXPECT_TRUE(waitForFrame());
    EXPECT_TRUE(isShown());
}

TEST_F(TextureTransferTest, NothingWaitsForPicturesThatAreGone) {
    show();
    // The reading fails before it has a picture. The root is then disposed and frames go on, with
    // nothing drawn where the image was.
    find = [] { throw std::runtime_error("The file is gone"); };
    stage->recreateContext();
    EXPECT_TRUE(waitForFrame());
    EXPECT_TRUE(root->isDisposed());
    EXPECT_EQ(stage->picture()->colorAt(5, 5), 0);
}
