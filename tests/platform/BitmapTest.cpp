#include "platform/display/Bitmap.h"

#include "platform/files/Files.h"
#include "platform/runtime/Error.h"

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

TEST(Bitmap, DecodesWhatItHasSaved) {
    const auto decoded = Bitmap::decode(pngFile());
    EXPECT_EQ(decoded->height(), 2);
    EXPECT_EQ(decoded->colorAt(2, 1), 0x102030u);
    EXPECT_THROW(Bitmap::decode("no image"), Error);
}

TEST(Bitmap, RefusesWhatIsCutOrTooLarge) {
    const std::string file = pngFile();
    for (std::size_t length = 0; length + 12 < file.size(); ++length)
        EXPECT_THROW(Bitmap::decode(file.substr(0, length)), Error) << length;
    EXPECT_THROW(Bitmap::decode("GIF89a\xFF\xFF\x01\x01"), Error);
    EXPECT_THROW(Bitmap::decode("\xFF\xD8\xFF\xC0\x00\x11\x08\xFF\xFF\xFF\xFF"), Error);
}
