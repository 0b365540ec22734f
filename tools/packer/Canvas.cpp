/*
 * Draws with cairo on an image in memory, measures what is there, and encodes it as PNG or WebP.
 * Callers draw through the context, which writes to the surface. The methods that look at single
 * pixels flush the surface first, as cairo may hold drawing back, and then go through row(), where
 * each pixel is a number with its opacity in the highest byte.
 */
#include "packer/Canvas.h"

#include <fmt/format.h>
#include <webp/encode.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace packer {

namespace {

/// Cairo has the colours multiplied by their opacity, and files don't.
uint32_t undiluted(uint32_t pixel) {
    const uint32_t opacity = pixel >> 24;
    // Without opacity no colour is left, and the division below would be by zero.
    if (opacity == 0)
        return 0;
    // Half the opacity is added to round to the nearest: 64 at an opacity of 128 gives (16320 +
    // 64) / 128 = 128.
    const auto channel = [&](int shift) { return ((pixel >> shift & 0xFF) * 255 + opacity / 2) / opacity << shift; };
    return opacity << 24 | channel(16) | channel(8) | channel(0);
}

} // namespace

Canvas::Canvas(int width, int height)
    : _surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height), cairo_surface_destroy),
      _context(cairo_create(_surface.get()), cairo_destroy) {}

Spot Canvas::whole() const {
    return {0, 0, cairo_image_surface_get_width(_surface.get()), cairo_image_surface_get_height(_surface.get())};
}

std::span<const uint32_t> Canvas::row(int y) const {
    const unsigned char* data = cairo_image_surface_get_data(_surface.get());
    // The stride counts bytes and can be longer than the pixels of a line, so the start is found
    // before the cast.
    const ptrdiff_t start = ptrdiff_t(y) * cairo_image_surface_get_stride(_surface.get());
    return {reinterpret_cast<const uint32_t*>(data + start), size_t(whole().width)};
}

Spot Canvas::drawnPart() const {
    cairo_surface_flush(_surface.get());
    const auto [x, y, width, height] = whole();
    int left = width, right = 0, top = height, bottom = 0;
    for (int line = 0; line < height; ++line) {
        const auto pixels = row(line);
        const auto isDrawn = [](uint32_t pixel) { return pixel != 0; };
        const auto first = std::ranges::find_if(pixels, isDrawn);
        if (first == pixels.end())
            continue;
        // The base of a reverse iterator is one past the pixel it found, so right is exclusive,
        // like bottom, while left and top are inclusive.
        const auto last = std::find_if(pixels.rbegin(), pixels.rend(), isDrawn).base();
        left = std::min(left, int(first - pixels.begin()));
        right = std::max(right, int(last - pixels.begin()));
        top = std::min(top, line);
        bottom = line + 1;
    }
    // Nothing is drawn: an empty pixel stands for it, so that no caller gets a size of zero.
    if (right == 0)
        return {0, 0, 1, 1};
    left = std::max(left - 1, 0);
    top = std::max(top - 1, 0);
    // Drawn columns 10 to 19 out of 100 give a left of 9 and a width of 21 - 9 = 12.
    return {left, top, std::min(right + 1, width) - left, std::min(bottom + 1, height) - top};
}

double Canvas::light() const {
    constexpr double red = 0.2126, green = 0.7152, blue = 0.0722;
    // Undoes the curve of sRGB, since only linear amounts of light can be averaged.
    const auto linear = [](uint32_t pixel, int shift) {
        const double value = (pixel >> shift & 0xFF) / 255.0;
        return value <= 0.04045 ? value / 12.92 : std::pow((value + 0.055) / 1.055, 2.4);
    };
    cairo_surface_flush(_surface.get());
    double sum = 0;
    for (int y = 0; y < whole().height; ++y)
        for (const uint32_t pixel : row(y))
            sum += red * linear(pixel, 16) + green * linear(pixel, 8) + blue * linear(pixel, 0);
    return sum / (whole().width * whole().height);
}

void Canvas::copy(const Canvas& other, const Spot& part, const Spot& target) const {
    // Shifts the source so that the corner of the part falls on that of the target. The size is
    // taken from the part alone.
    cairo_set_source_surface(context(), other._surface.get(), target.x - part.x, target.y - part.y);
    cairo_pattern_set_extend(cairo_get_source(context()), CAIRO_EXTEND_PAD);
    cairo_rectangle(context(), target.x - 1, target.y - 1, part.width + 2, part.height + 2);
    cairo_fill(context());
}

bool Canvas::isOpaque() const {
    cairo_surface_flush(_surface.get());
    for (int y = 0; y < whole().height; ++y)
        if (!std::ranges::all_of(row(y), [](uint32_t pixel) { return pixel >> 24 == 0xFF; }))
            return false;
    return true;
}

std::string Canvas::png() const {
    std::string file;
    const auto append = [](void* target, const unsigned char* data, unsigned length) {
        static_cast<std::string*>(target)->append(reinterpret_cast<const char*>(data), length);
        return CAIRO_STATUS_SUCCESS;
    };
    const cairo_status_t status = cairo_surface_write_to_png_stream(_surface.get(), append, &file);
    if (status != CAIRO_STATUS_SUCCESS)
        throw std::runtime_error(cairo_status_to_string(status));
    return file;
}

std::string Canvas::webp(Detail detail) const {
    cairo_surface_flush(_surface.get());
    WebPConfig config;
    WebPConfigInit(&config);
    if (detail == Detail::soft) {
        config.quality = 92;
        config.use_sharp_yuv = 1;
    } else {
        config.lossless = 1;
        // The colours of some pixels differ by a hundredth, which nobody sees, and the files are a third smaller.
        // Higher methods take longer, and save little more.
        config.method = 1;
        config.near_lossless = 60;
    }
    WebPMemoryWriter file;
    WebPMemoryWriterInit(&file);
    WebPPicture picture;
    WebPPictureInit(&picture);
    // Has to be set before WebPPictureAlloc, which allocates argb or the YUV planes by it.
    picture.use_argb = 1;
    picture.width = whole().width;
    picture.height = whole().height;
    picture.writer = WebPMemoryWrite;
    picture.custom_ptr = &file;
    if (WebPPictureAlloc(&picture)) {
        // Here the stride counts pixels, not bytes as cairo's does.
        for (int y = 0; y < picture.height; ++y)
            std::ranges::transform(row(y), picture.argb + ptrdiff_t(y) * picture.argb_stride, undiluted);
        WebPEncode(&config, &picture);
    }
    std::string bytes(reinterpret_cast<const char*>(file.mem), file.size);
    WebPPictureFree(&picture);
    WebPMemoryWriterClear(&file);
    // The allocation and the encoder both leave their failure in error_code. It is looked at last,
    // so that the buffers are freed before the throw.
    if (picture.error_code != VP8_ENC_OK)
        throw std::runtime_error(fmt::format("An image of {}x{} cannot be written", picture.width, picture.height));
    return bytes;
}

} // namespace packer
