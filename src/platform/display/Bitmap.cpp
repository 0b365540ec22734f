#include "platform/display/Bitmap.h"

#include "platform/runtime/Error.h"

#include <SDL_image.h>

#include <algorithm>
#include <optional>

namespace platform {
namespace {

/// No GPU takes larger textures, and a damaged file must not ask for all memory.
constexpr unsigned largestSide = 8192;

/// The longer side of the picture, as the file's head tells it; none for what is no PNG, GIF or JPEG.
std::optional<unsigned> longerSide(std::string_view file) {
    const auto byte = [&](std::size_t index) -> unsigned {
        return index < file.size() ? static_cast<unsigned char>(file[index]) : 0;
    };
    const auto pair = [&](std::size_t index) { return byte(index) << 8 | byte(index + 1); };
    if (file.starts_with("\x89PNG"))
        return std::max(pair(16) << 16 | pair(18), pair(20) << 16 | pair(22));
    if (file.starts_with("GIF8"))
        return std::max(byte(7) << 8 | byte(6), byte(9) << 8 | byte(8));
    if (!file.starts_with("\xFF\xD8"))
        return {};
    for (std::size_t segment = 2; byte(segment) == 0xFF; segment += 2 + pair(segment + 2)) {
        const unsigned marker = byte(segment + 1);
        const bool isFrame = marker >= 0xC0 && marker <= 0xCF && marker != 0xC4 && marker != 0xC8 && marker != 0xCC;
        if (isFrame)
            return std::max(pair(segment + 5), pair(segment + 7));
    }
    return {};
}

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

/// A view of the bitmap's own pixels.
Surface surfaceOf(const Bitmap& bitmap) {
    return {SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint8_t*>(bitmap.pixel(0, 0)), bitmap.width(),
                                               bitmap.height(), 32, 4 * bitmap.width(), SDL_PIXELFORMAT_RGBA32),
            &SDL_FreeSurface};
}

/// The libraries keep the last error of each thread, and don't know when a thread of ours ends.
void cleanUpWithThread() {
    struct Cleaner {
        ~Cleaner() { SDL_TLSCleanup(); }
    };
    static thread_local const Cleaner cleaner;
}

void multiplyByAlpha(std::uint8_t* bytes, std::size_t count) {
    for (std::size_t index = 0; index < count; index += 4)
        for (std::size_t channel = 0; channel < 3; ++channel)
            bytes[index + channel] = (bytes[index + channel] * bytes[index + 3] + 127) / 255;
}

} // namespace

Bitmap::Bitmap(int width, int height) : _width(width), _height(height) {
    if (width <= 0 || height <= 0)
        throw Error("Invalid BitmapData.", 2015, "ArgumentError");
    _bytes.resize(std::size_t{4} * width * height);
}

Bitmap::Bitmap(int width, int height, std::uint32_t color) : Bitmap(width, height) {
    for (std::size_t index = 0; index < _bytes.size(); index += 4) {
        _bytes[index] = color >> 16 & 0xFF;
        _bytes[index + 1] = color >> 8 & 0xFF;
        _bytes[index + 2] = color & 0xFF;
        _bytes[index + 3] = 0xFF;
    }
}

std::shared_ptr<Bitmap> Bitmap::decode(std::string_view file) {
    const auto side = longerSide(file);
    if (!side || *side > largestSide)
        throw Error(side ? "The image is too large" : "The file is no image");
    cleanUpWithThread();
    const Surface read(IMG_Load_RW(SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), true),
                       &SDL_FreeSurface);
    if (!read)
        throw Error(std::string("The image cannot be read: ") + SDL_GetError());
    auto bitmap = create<Bitmap>(read->w, read->h);
    const Surface pixels = surfaceOf(*bitmap);
    SDL_SetSurfaceBlendMode(read.get(), SDL_BLENDMODE_NONE);
    if (!pixels || SDL_BlitSurface(read.get(), nullptr, pixels.get(), nullptr) != 0)
        throw Error(std::string("The image cannot be read: ") + SDL_GetError());
    multiplyByAlpha(bitmap->_bytes.data(), bitmap->_bytes.size());
    return bitmap;
}

void Bitmap::save(const std::string& file) const {
    if (IMG_SavePNG(surfaceOf(*this).get(), file.c_str()) != 0)
        throw Error("Cannot write " + file + ": " + SDL_GetError());
}

std::uint32_t Bitmap::colorAt(int x, int y) const {
    const std::uint8_t* bytes = pixel(x, y);
    return bytes[0] << 16 | bytes[1] << 8 | bytes[2];
}

} // namespace platform
