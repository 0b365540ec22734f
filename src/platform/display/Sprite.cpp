/*
 * Draws a container either live or from a recorded drawing, and applies the clip in drawing, touch
 * and bounds alike. Whatever replaces or drops the recording reports a change, except disposal.
 */
#include "platform/display/Sprite.h"

namespace platform {

void Sprite::flatten() {
    _flat.reset();
    // Records the container's own rendering, past the clip in render(), so a clip set later still
    // applies to the frozen picture.
    _flat = Painter::record([this](Painter& painter, const DrawState& state) { Described::render(painter, state); });
    changed();
}

void Sprite::unflatten() {
    _flat.reset();
    changed();
}

Node* Sprite::findTouched(Point point, Hearer hearer) {
    // Outside the clip, children are not even asked.
    return !_clipRect || _clipRect->contains(point) ? Described::findTouched(point, hearer) : nullptr;
}

void Sprite::dispose() {
    _flat.reset();
    Described::dispose();
}

void Sprite::render(Painter& painter, const DrawState& state) {
    const auto draw = [&] {
        if (_flat)
            painter.add(*_flat, state);
        else
            Described::render(painter, state);
    };
    if (_clipRect)
        painter.drawClipped(state.matrix * *_clipRect, draw);
    else
        draw();
}

Rect Sprite::contentBounds(const Matrix& matrix) const {
    const Rect bounds = Described::contentBounds(matrix);
    return _clipRect ? bounds.intersection(matrix * *_clipRect) : bounds;
}

} // namespace platform
