/*
 * Encodes small images in memory or in a temporary file and checks what Bitmap::decode makes of
 * them. Covered are a plain round trip, colours with alpha in several pixel formats, and data that
 * is cut short or no image at all, for which an Error is expected.
 */
#include "platform/display/Bitmap.h"

#include "platform/files/Files.h"
#include "platform/runtime/Error.h"

#include <SDL_image.h>
#include <gtest/gtest.h>

using namespace platform;

namespace {

// Returns the bytes of a PNG, 3 by 2 pixels in one colour. The temporary file is gone before they
// are used.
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

// The colour FF8040 with alpha 80 is stored as it is in the file, and decoding multiplies it: FF
// becomes 80, 80 becomes 40 and 40 becomes 20. RGB24 has no alpha, so its colour stays whole.
TEST(Bitmap, HasColoursMultipliedByAlphaWhateverTheFileHolds) {
    const struct {
        SDL_PixelFormatEnum format;
        std::uint32_t color;
    } cases[]{
        {SDL_PIXELFORMAT_RGBA32, 0x804020}, {SDL_PIXELFORMAT_RGB24, 0xFF8040}, {SDL_PIXELFORMAT_INDEX8, 0x804020}};
    for (const auto& [format, color] : cases) {
        const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> surface(
            SDL_CreateRGBSurfaceWithFormat(0, 3, 2, 0, format), &SDL_FreeSurface);
        const SDL_Color halfSeen{0xFF, 0x80, 0x40, 0x80};
        // SDL clears the pixels of a new surface, so all of them point at palette entry 0, and
        // setting that entry colours the image.
        if (surface->format->palette)
            SDL_SetPaletteColors(surface->format->palette, &halfSeen, 0, 1);
        else
            SDL_FillRect(surface.get(), nullptr, SDL_MapRGBA(surface->format, 0xFF, 0x80, 0x40, 0x80));
        std::string file(1000, '\0');
        // The buffer is larger than the image needs. The stream stays open after saving, as its
        // position tells how many bytes were written, and the string is cut to that length.
        SDL_RWops* const memory = SDL_RWFromMem(file.data(), static_cast<int>(file.size()));
        ASSERT_EQ(IMG_SavePNG_RW(surface.get(), memory, false), 0);
        file.resize(SDL_RWtell(memory));
        SDL_RWclose(memory);
        EXPECT_EQ(Bitmap::decode(file)->colorAt(2, 1), color) << SDL_GetPixelFormatName(format);
    }
}

TEST(Bitmap, RefusesWhatIsCutOrTooLarge) {
    const std::string file = pngFile();
    // A PNG ends with a closing chunk of 12 bytes that holds no picture data. The cuts stop short
    // of it, so each one loses at least a byte of what comes before.
    for (std::size_t length = 0; length + 12 < file.size(); ++length)
        EXPECT_THROW(Bitmap::decode(file.substr(0, length)), Error) << length;
    EXPECT_THROW(Bitmap::decode("GIF89a\xFF\xFF\x01\x01"), Error);
    EXPECT_THROW(Bitmap::decode("RIFFsizeWEBPVP8Lsize/\xFF\xFF\x01\x01"), Error);
    EXPECT_THROW(Bitmap::decode("\xFF\xD8\xFF\xC0\x00\x11\x08\xFF\xFF\xFF\xFF"), Error);
}
