#include "platform/display/Bitmap.h"

#include "platform/runtime/Error.h"

namespace platform {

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

std::uint32_t Bitmap::colorAt(int x, int y) const {
    const std::uint8_t* bytes = pixel(x, y);
    return bytes[0] << 16 | bytes[1] << 8 | bytes[2];
}

} // namespace platform
