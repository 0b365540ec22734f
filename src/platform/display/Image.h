#pragma once

#include "platform/display/Node.h"
#include "platform/display/Texture.h"

namespace platform {

/// A picture, in the size of its texture. Without one, or once the texture is disposed of, it draws nothing.
class Image : public Described<Image, Node> {
public:
    explicit Image(std::shared_ptr<Texture> texture) { setTexture(std::move(texture)); }

    const std::shared_ptr<Texture>& texture() const { return _texture; }
    void setTexture(std::shared_ptr<Texture> texture);

    /// What the colours of the texture are multiplied by, as 0xRRGGBB.
    std::uint32_t color() const { return _color; }
    void setColor(std::uint32_t color) { set(_color, color); }

protected:
    void render(Painter& painter, const DrawState& state) override;
    Rect contentBounds(const Matrix& matrix) const override { return matrix * _box; }

private:
    std::shared_ptr<Texture> _texture;
    /// What the image takes up, and where in it the pixels lie.
    Rect _box;
    Rect _pixels;
    std::uint32_t _color = 0xFFFFFF;
};

} // namespace platform
