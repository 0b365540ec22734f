#pragma once

#include "platform/display/Container.h"

namespace platform {

/// The plain container: one that can be clipped, and frozen into a picture of itself.
class Sprite : public Described<Sprite, Container> {
public:
    /// The part that is drawn and can be touched, in the sprite's own space. None: all of it. Turned, it clips by the
    /// upright box around it.
    const std::optional<Rect>& clipRect() const { return _clipRect; }
    void setClipRect(const std::optional<Rect>& clip) { set(_clipRect, clip); }

    /// Draws what is in the sprite as it is now, in one go, whatever changes below it until it is flattened again. The
    /// sprite itself can still move and fade.
    void flatten();
    void unflatten();

    void dispose() override;

protected:
    Node* findTouched(Point point, Hearer hearer) override;
    void render(Painter& painter, const DrawState& state) override;
    Rect contentBounds(const Matrix& matrix) const override;

private:
    std::optional<Rect> _clipRect;
    std::optional<Drawing> _flat;
};

} // namespace platform
