#include "platform/display/Backdrop.h"

#include "platform/display/Painter.h"
#include "platform/display/Renderer.h"

#include <algorithm>
#include <cstring>

namespace platform {
namespace {

/// What the GPU draws itself can change without the drawing.
bool isSame(const Batch& batch, const Batch& other) {
    return batch.begin == other.begin && batch.texture == other.texture && batch.blendMode == other.blendMode &&
           batch.clip == other.clip && !(batch.texture && (batch.texture->isDrawnTo() || batch.texture->isDisposed()));
}

/// How many vertices the drawings have in common, from the bottom up, in whole quads.
std::size_t countSame(const Drawing& drawing, const Drawing& former) {
    const auto [batch, other] = std::ranges::mismatch(drawing.batches(), former.batches(), &isSame);
    const std::size_t most = std::min(batch == drawing.batches().end() ? drawing.vertices().size() : batch->begin,
                                      other == former.batches().end() ? former.vertices().size() : other->begin);
    std::size_t same = 0;
    while (same < most && std::memcmp(&drawing.vertices()[same], &former.vertices()[same], 4 * sizeof(Vertex)) == 0)
        same += 4;
    return same;
}

} // namespace

void Backdrop::draw(Renderer& renderer, const Drawing& drawing, const Drawing& former) {
    constexpr int drawingsToTrust = 10;
    const std::size_t same = countSame(drawing, former);
    if (same < _kept)
        _kept = 0;
    _steady = _drawings == 0 ? same : std::min(_steady, same);
    if (++_drawings == drawingsToTrust) {
        _drawings = 0;
        if (_steady > _kept)
            keep(renderer, drawing, _steady);
    }
    renderer.clear();
    if (_kept > 0)
        renderer.draw(_picture);
    renderer.draw(drawing, _kept);
}

void Backdrop::keep(Renderer& renderer, const Drawing& drawing, std::size_t vertices) {
    const auto [width, height] = renderer.size();
    if (!_texture || _texture->width() != width || _texture->height() != height)
        _texture = create<TextureRoot>(width, height);
    const bool isKept = renderer.drawInto(*_texture, [&] {
        renderer.clear();
        renderer.draw(drawing, 0, vertices);
    });
    if (!isKept)
        return;
    const Rect whole{0, 0, static_cast<double>(width), static_cast<double>(height)};
    _picture = Painter::record([&](Painter& painter, DrawState state) {
        state.blendMode = "none";
        painter.addQuad(_texture, {0, 0, 1, 1}, whole, 0xFFFFFF, state);
    });
    _kept = vertices;
}

} // namespace platform
