/*
 * Gives a node one plain box for its content. The same box is drawn and measured, so size and
 * touches go by what is seen.
 */
#pragma once

#include "platform/display/Node.h"

namespace platform {

/// A box in one colour.
class Rectangle : public Described<Rectangle, Node> {
public:
    static constexpr std::uint32_t white = 0xFFFFFF;

    Rectangle(double width, double height, std::uint32_t color = white) : _box{0, 0, width, height}, _color(color) {}

    /// As 0xRRGGBB.
    std::uint32_t color() const { return _color; }
    void setColor(std::uint32_t color) { set(_color, color); }
    /// A new natural size.
    void resize(double width, double height) { set(_box, {0, 0, width, height}); }

protected:
    void render(Painter& painter, const DrawState& state) override;
    Rect contentBounds(const Matrix& matrix) const override { return matrix * _box; }

private:
    // Starts at the node's origin, so the node's position is its top left corner until the pivot
    // moves.
    Rect _box;
    std::uint32_t _color;
};

} // namespace platform
