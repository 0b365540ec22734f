/*
 * Turns what nodes draw into batches of quads whose corners are already in pixels. Quads come one
 * at a time from addQuad(), from a recorded drawing through add(), or unchanged from the last
 * drawing through repeat(). Each painter holds two drawings, the present and the former one, and
 * begin() has to come before the nodes draw, as it makes them change places.
 */
#include "platform/display/Painter.h"

namespace platform {

Drawing Painter::record(const std::function<void(Painter&, const DrawState&)>& draw) {
    Painter painter;
    painter.begin();
    draw(painter, {});
    return std::move(painter._drawing);
}

void Painter::begin() {
    std::swap(_drawing, _former);
    _drawing.clear();
    // Numbers are shared by all painters and start at 1. So a Kept can't be mistaken for another
    // painter's, and 0 stands for nothing kept.
    _formerNumber = std::exchange(_number, ++_lastDrawing);
    _formerSurprises = _surprises;
}

void Painter::addQuad(const std::shared_ptr<TextureRoot>& texture, const Rect& part, const Rect& box,
                      std::uint32_t color, const DrawState& state) {
    Vertex* vertex = addQuads(texture, state.blendMode, 1);
    const Matrix& matrix = state.matrix;
    const Point corner = matrix * Point{box.x, box.y};
    // The box's sides as steps in pixels, without the matrix's shift: a width of 10 at scale 2
    // steps 20 across.
    const Point across{matrix.a * box.width, matrix.b * box.width};
    const Point down{matrix.c * box.height, matrix.d * box.height};
    const std::uint32_t shade = vertexColor(color, state.alpha);
    const auto put = [&](double x, double y, double u, double v) {
        vertex->x = static_cast<float>(x);
        vertex->y = static_cast<float>(y);
        vertex->color = shade;
        vertex->u = static_cast<float>(u);
        vertex->v = static_cast<float>(v);
        ++vertex;
    };
    // The renderer's indices count on this order: top left, top right, bottom left, bottom right,
    // as seen in the node's space.
    put(corner.x, corner.y, part.x, part.y);
    put(corner.x + across.x, corner.y + across.y, part.right(), part.y);
    put(corner.x + down.x, corner.y + down.y, part.x, part.bottom());
    put(corner.x + across.x + down.x, corner.y + across.y + down.y, part.right(), part.bottom());
}

void Painter::add(const Drawing& drawing, const DrawState& state) {
    for (std::size_t index = 0; index < drawing.batches().size(); ++index) {
        const Batch& batch = drawing.batches()[index];
        const BlendMode mode = batch.blendMode.isAuto() ? state.blendMode : batch.blendMode;
        const auto copy = [&] {
            const std::size_t count = drawing.end(index) - batch.begin;
            Vertex* to = addQuads(batch.texture, mode, count / 4);
            const Vertex* from = drawing.vertices().data() + batch.begin;
            for (std::size_t vertex = 0; vertex < count; ++vertex) {
                const Point place = state.matrix * Point{from[vertex].x, from[vertex].y};
                to[vertex] = from[vertex];
                to[vertex].x = static_cast<float>(place.x);
                to[vertex].y = static_cast<float>(place.y);
                to[vertex].color = faded(from[vertex].color, state.alpha);
            }
        };
        // The batch's clip is in the drawing's own space. Once in pixels, it is narrowed further
        // by the clip in force here.
        if (batch.clip)
            drawClipped(state.matrix * *batch.clip, copy);
        else
            copy();
    }
}

void Painter::repeat(const Kept& kept) {
    // Starts at the batch that was last when the part began, as its first quads may have joined
    // that one. With batches 0 to 8 and 8 to 20, a part from 4 to 12 is copied as 4 to 8 and 8 to
    // 12, one quad each.
    for (std::size_t index = kept.batch; index < _former.batches().size(); ++index) {
        const Batch& batch = _former.batches()[index];
        const std::size_t begin = std::max(batch.begin, kept.begin);
        const std::size_t end = std::min(_former.end(index), kept.end);
        if (batch.begin >= kept.end)
            return;
        if (begin >= end)
            continue;
        Vertex* to = _drawing.addQuads(batch.texture, batch.blendMode, batch.clip, (end - begin) / 4);
        std::copy(_former.vertices().data() + begin, _former.vertices().data() + end, to);
    }
}

} // namespace platform
