/*
 * Packs colours for vertices and gathers quads into batches that share texture, blend mode and
 * clip.
 */
#include "platform/display/Drawing.h"

#include <bit>

namespace platform {

std::uint32_t vertexColor(std::uint32_t color, double alpha) {
    static_assert(std::endian::native == std::endian::little);
    // Swaps red and blue: 0xFF8000 becomes 0xFF0080FF, whose lowest byte, the first in memory, is
    // red.
    return faded(0xFF000000 | (color & 0xFF) << 16 | (color & 0xFF00) | (color >> 16 & 0xFF), alpha);
}

std::uint32_t faded(std::uint32_t vertexColor, double alpha) {
    if (alpha >= 1)
        return vertexColor;
    const auto share = static_cast<std::uint32_t>(std::max(alpha, 0.0) * 255 + 0.5);
    std::uint32_t result = 0;
    // Alpha shrinks along with the colours, which keeps them premultiplied. At 0.5 the share is
    // 128, and 255 becomes 128.
    for (int shift = 0; shift < 32; shift += 8)
        result |= ((vertexColor >> shift & 0xFF) * share + 127) / 255 << shift;
    return result;
}

void Drawing::clear() {
    _vertices.clear();
    _batches.clear();
}

Vertex* Drawing::addQuads(const std::shared_ptr<TextureRoot>& texture, BlendMode mode, const std::optional<Rect>& clip,
                          std::size_t count) {
    const std::size_t begin = _vertices.size();
    // Only the last batch is compared, so the drawing order holds.
    if (_batches.empty() || _batches.back().texture != texture || _batches.back().blendMode != mode ||
        _batches.back().clip != clip)
        _batches.push_back({texture, mode, clip, begin});
    // May move the vertices, which invalidates pointers returned earlier.
    _vertices.resize(begin + 4 * count);
    return _vertices.data() + begin;
}

} // namespace platform
