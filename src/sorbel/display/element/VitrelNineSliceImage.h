#pragma once

#include "platform/display/Sprite.h"
#include "sorbel/display/layout/NineSliceData.h"

namespace sorbel {

/// An image that is resized without its corners being stretched: the edges stretch one way and the middle both ways.
/// Below the size of its corners all of it shrinks.
class VitrelNineSliceImage : public Described<VitrelNineSliceImage, Sprite> {
public:
    /// The pivot and the regions are those of the whole image, before it was trimmed to its texture.
    VitrelNineSliceImage(const std::shared_ptr<Texture>& texture, Point naturalPivot, const NineSliceData& regions);

    /// The scale of the whole. The node's own stays at 1, and its regions are laid out anew.
    double scaleX() const override { return _currentScaleX; }
    double scaleY() const override { return _currentScaleY; }
    void setScaleX(double scale) override;
    void setScaleY(double scale) override;

private:
    void layOut();

    NineSliceData _regions;
    /// The pivot, as a share of the size.
    Point _alignment;
    double _currentScaleX = 1;
    double _currentScaleY = 1;
};

} // namespace sorbel
