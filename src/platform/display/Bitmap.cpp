#include "platform/display/Bitmap.h"

#include "platform/runtime/Error.h"

#include <SDL_image.h>

#include <algorithm>
#include <optional>
#include <span>

namespace platform {
namespace {

/// No GPU takes larger textures, and a damaged file must not ask for all memory.
constexpr unsigned largestSide = 8192;

/// The longer side of the picture, as the file's head tells it; none for what is no PNG, GIF, JPEG or WebP.
std::optional<unsigned> longerSide(std::string_view file) {
    const auto byte = [&](std::size_t index) -> unsigned {
        return index < file.size() ? static_cast<unsigned char>(file[index]) : 0;
    };
    const auto pair = [&](std::size_t index) { return byte(index) << 8 | byte(index + 1); };
    if (file.starts_with("\x89PNG"))
        return std::max(pair(16) << 16 | pair(18), pair(20) << 16 | pair(22));
    if (file.starts_with("GIF8"))
        return std::max(byte(7) << 8 | byte(6), byte(9) << 8 | byte(8));
    if (file.starts_with("RIFF") && file.find("WEBPVP8L") == 8) {
        // Each side takes 14 bits.
        const unsigned width = byte(22) << 8 | byte(21), height = byte(24) << 10 | byte(23) << 2 | byte(22) >> 6;
        return std::max(width & 0x3FFF, height & 0x3FFF) + 1;
    }
    // One that isn't lossless.
    if (file.starts_with("RIFF") && file.find("WEBPVP8 ") == 8)
        return std::max((byte(27) << 8 | byte(26)) & 0x3FFF, (byte(29) << 8 | byte(28)) & 0x3FFF);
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

constexpr auto pixelFormat = SDL_PIXELFORMAT_RGBA32;

/// Throws when the library has given none, with its reason.
std::shared_ptr<SDL_Surface> owned(SDL_Surface* surface) {
    if (!surface)
        throw Error(std::string("There is no image: ") + SDL_GetError());
    return {surface, &SDL_FreeSurface};
}

std::shared_ptr<SDL_Surface> transparent(int width, int height) {
    if (width <= 0 || height <= 0)
        throw Error("Invalid BitmapData.", 2015, "ArgumentError");
    return owned(SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, pixelFormat));
}

/// The libraries keep the last error of each thread, and don't know when a thread of ours ends.
void cleanUpWithThread() {
    struct Cleaner {
        ~Cleaner() { SDL_TLSCleanup(); }
    };
    static thread_local const Cleaner cleaner;
}

void multiplyByAlpha(std::span<std::uint8_t> bytes) {
    for (std::size_t index = 0; index < bytes.size(); index += 4) {
        const int alpha = bytes[index + 3];
        for (std::size_t channel = 0; alpha != 0xFF && channel < 3; ++channel)
            bytes[index + channel] = (bytes[index + channel] * alpha + 127) / 255;
    }
}

} // namespace

Bitmap::Bitmap(int width, int height) : Bitmap(transparent(width, height)) {}

Bitmap::Bitmap(int width, int height, std::uint32_t color) : Bitmap(width, height) {
    SDL_FillRect(_surface.get(), nullptr, SDL_MapRGB(_surface->format, color >> 16, color >> 8, color));
}

Bitmap::Bitmap(std::shared_ptr<SDL_Surface> surface)
    : _surface(std::move(surface)), _width(_surface->w), _height(_surface->h),
      _bytes(static_cast<std::uint8_t*>(_surface->pixels)) {}

std::shared_ptr<Bitmap> Bitmap::decode(std::string_view file) {
    const auto side = longerSide(file);
    if (!side || *side > largestSide)
        throw Error(side ? "The image is too large" : "The file is no image");
    cleanUpWithThread();
    // The library sets up a decoder with the first picture for it, which two threads must not do at once.
    [[maybe_unused]] static const int decoders = IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG | IMG_INIT_WEBP);
    auto read = owned(IMG_Load_RW(SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), true));
    if (read->format->format != pixelFormat)
        read = owned(SDL_ConvertSurfaceFormat(read.get(), pixelFormat, 0));
    auto bitmap = create<Bitmap>(read);
    multiplyByAlpha({bitmap->_bytes, std::size_t{4} * bitmap->_width * bitmap->_height});
    return bitmap;
}

void Bitmap::save(const std::string& file) const {
    if (IMG_SavePNG(_surface.get(), file.c_str()) != 0)
        throw Error("Cannot write " + file + ": " + SDL_GetError());
}

std::uint32_t Bitmap::colorAt(int x, int y) const {
    const std::uint8_t* bytes = pixel(x, y);
    return bytes[0] << 16 | bytes[1] << 8 | bytes[2];
}

} // namespace platform
