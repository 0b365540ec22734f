#pragma once

#include "platform/display/Container.h"
#include "platform/display/RenderTexture.h"

namespace sorbel {

/// A container that shows its children through the pixels of another node, its mask. The mask keeps the place that it
/// has in its own parent, but from the container's origin on, and nothing is shown outside of the size that it had when
/// it was set.
class PixelMaskDisplayObject : public Described<PixelMaskDisplayObject, Container> {
public:
    /// None: all of the children are seen. Throws when the mask has no size, and then there is none either.
    void setMask(std::shared_ptr<Node> mask);
    /// Whether the children are seen where the mask is transparent, instead of where it is opaque.
    bool isInverted() const { return _isInverted; }
    void setInverted(bool isInverted) { set(_isInverted, isInverted); }

    void dispose() override;

protected:
    void render(Painter& painter, const DrawState& state) override;

private:
    bool isDrawnAnew() const;
    void drawThroughMask();

    std::shared_ptr<Node> _mask;
    double _width = 0;
    double _height = 0;
    bool _isInverted = false;

    std::shared_ptr<RenderTexture> _maskTexture;
    std::shared_ptr<RenderTexture> _contentTexture;
    /// The last picture that this was in.
    std::uint64_t _picture = 0;
    /// Set while the two textures are drawn, in case the mask holds this very node.
    bool _isDrawing = false;
};

} // namespace sorbel
