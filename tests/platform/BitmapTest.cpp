#include "platform/display/Bitmap.h"

#include "platform/files/Files.h"
#include "platform/runtime/Error.h"
#include "platform/runtime/Loop.h"

#include <gtest/gtest.h>

using namespace platform;

namespace {

std::string pngFile() {
    const files::Path file = files::makeTemporary();
    create<Bitmap>(3, 2, 0x102030)->save(file);
    const std::string bytes = files::read(file);
    files::remove(file);
    return bytes;
}

} // namespace

TEST(Bitmap, DecodesOnAnotherThread) {
    Loop loop;
    std::shared_ptr<Bitmap> decoded;
    bool hasFailed = false;
    Bitmap::decodeLater(pngFile(), [&](std::shared_ptr<Bitmap> bitmap) { decoded = bitmap; });
    Bitmap::decodeLater("no image", [&](std::shared_ptr<Bitmap> bitmap) { hasFailed = !bitmap; });
    EXPECT_FALSE(decoded);
    EXPECT_TRUE(loop.runUntil([&] { return decoded && hasFailed; }, 5000));
    EXPECT_EQ(decoded->height(), 2);
    EXPECT_EQ(decoded->colorAt(2, 1), 0x102030u);
}

TEST(Bitmap, RefusesWhatIsCutOrTooLarge) {
    const std::string file = pngFile();
    for (std::size_t length = 0; length + 12 < file.size(); ++length)
        EXPECT_THROW(Bitmap::decode(file.substr(0, length)), Error) << length;
    EXPECT_THROW(Bitmap::decode("GIF89a\xFF\xFF\x01\x01"), Error);
    EXPECT_THROW(Bitmap::decode("\xFF\xD8\xFF\xC0\x00\x11\x08\xFF\xFF\xFF\xFF"), Error);
}
