#pragma once

#include "platform/core/Class.h"

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

struct SDL_Surface;

namespace platform {

/// A picture in memory: its pixels row by row, each as the bytes red, green, blue and alpha, the colours already
/// multiplied by the alpha.
class Bitmap : public Described<Bitmap, Object> {
public:
    /// Transparent.
    Bitmap(int width, int height);
    /// In one colour, opaque.
    Bitmap(int width, int height, std::uint32_t color);
    /// Takes over the memory of a surface that has its pixels as said above.
    explicit Bitmap(std::shared_ptr<SDL_Surface> surface);

    /// Reads a PNG, JPEG or GIF file, whatever its name was. Throws when it can't be read.
    static std::shared_ptr<Bitmap> decode(std::string_view file);

    /// Writes an opaque picture as a PNG file. Throws when that fails.
    void save(const std::string& file) const;

    int width() const { return _width; }
    int height() const { return _height; }

    std::uint8_t* pixel(int x, int y) { return _bytes + 4 * (static_cast<std::size_t>(y) * _width + x); }
    const std::uint8_t* pixel(int x, int y) const { return const_cast<Bitmap*>(this)->pixel(x, y); }
    /// The colour at a pixel as 0xRRGGBB.
    std::uint32_t colorAt(int x, int y) const;

private:
    const std::shared_ptr<SDL_Surface> _surface;
    const int _width;
    const int _height;
    std::uint8_t* const _bytes;
};

} // namespace platform
