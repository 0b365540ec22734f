#pragma once

#include "platform/display/BlendMode.h"
#include "platform/display/Texture.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

namespace platform {

/// A corner of a quad, as the GPU takes it.
struct Vertex {
    float x, y;
    /// The bytes red, green, blue and alpha, the colours already multiplied by the alpha.
    std::uint32_t color;
    /// The place in the texture's root, from 0 to 1.
    float u, v;

    // Left as it is, since the drawing code fills all of it.
    Vertex() {}
};

/// The vertex colour of a colour 0xRRGGBB at an alpha.
std::uint32_t vertexColor(std::uint32_t color, double alpha);
/// A vertex colour at a share of its alpha.
std::uint32_t faded(std::uint32_t vertexColor, double alpha);

/// Quads that one call of the GPU draws.
struct Batch {
    /// None for plain colours.
    std::shared_ptr<TextureRoot> texture;
    BlendMode blendMode;
    std::optional<Rect> clip;
    /// Its first vertex. The batch ends where the next one begins.
    std::size_t begin;
};

/// Everything that is drawn, as the GPU takes it: the quads, and what they are drawn with. The corners of a quad are in
/// the order top left, top right, bottom left, bottom right.
class Drawing {
public:
    const std::vector<Vertex>& vertices() const { return _vertices; }
    const std::vector<Batch>& batches() const { return _batches; }
    std::size_t end(std::size_t batch) const {
        return batch + 1 < _batches.size() ? _batches[batch + 1].begin : _vertices.size();
    }

    void clear();
    /// Room for some quads, for the caller to fill at once.
    Vertex* addQuads(const std::shared_ptr<TextureRoot>& texture, BlendMode mode, const std::optional<Rect>& clip,
                     std::size_t count);

private:
    std::vector<Vertex> _vertices;
    std::vector<Batch> _batches;
};

} // namespace platform
