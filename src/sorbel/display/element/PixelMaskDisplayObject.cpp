/*
 * Draws a container's children into one texture and its mask into another, scales the first by the
 * alpha of the second, and shows the result as a single quad. Without a mask, or while the
 * textures are being drawn, render falls back to showing the children plainly. Otherwise it uses
 * the kept texture again, unless isDrawnAnew finds a reason to call drawThroughMask first.
 */
#include "sorbel/display/element/PixelMaskDisplayObject.h"

#include "platform/display/DisplayList.h"
#include "platform/runtime/Error.h"

#include <fmt/format.h>

namespace sorbel {

namespace {

void addPicture(Painter& painter, const RenderTexture& picture, const DrawState& state) {
    constexpr std::uint32_t white = 0xFFFFFF;
    painter.addQuad(picture.root(), picture.part(), {0, 0, picture.width(), picture.height()}, white, state);
}

} // namespace

void PixelMaskDisplayObject::setMask(std::shared_ptr<Node> mask) {
    _mask = nullptr;
    changed();
    if (!mask)
        return;
    _width = mask->width();
    _height = mask->height();
    // Written as a negation so that a size that is not a number is refused too.
    if (!(_width > 0 && _height > 0))
        throw Error(fmt::format("Mask must have dimensions. Current dimensions are {}x{}.", _width, _height));
    _mask = std::move(mask);
    // Enough to have both textures made again at the new size, as drawThroughMask replaces them as
    // a pair.
    _maskTexture = nullptr;
}

void PixelMaskDisplayObject::dispose() {
    _mask = nullptr;
    _maskTexture = _contentTexture = nullptr;
    Described::dispose();
}

void PixelMaskDisplayObject::render(Painter& painter, const DrawState& state) {
    if (!_mask || _isDrawing) {
        Described::render(painter, state);
        return;
    }
    if (isDrawnAnew())
        drawThroughMask();
    _picture = nextPicture();
    addPicture(painter, *_contentTexture, state);
}

bool PixelMaskDisplayObject::isDrawnAnew() const {
    // Of a mask beside this node every change is noticed, since their parent is then drawn anew.
    const bool isMaskWatched = _mask->parent() == parent();
    // This needs _picture as the last render left it: after 7 the texture can be kept for 8, but
    // at 9 a picture was missed and it is drawn anew.
    return hasChanged() || _mask->hasChanged() || !isMaskWatched || _picture + 1 != nextPicture() || !_maskTexture ||
           _maskTexture->scale() != DisplayList::contentScale();
}

void PixelMaskDisplayObject::drawThroughMask() {
    // The source factor is zero, so the mask's own colours add nothing and what is already there
    // is scaled: an alpha of 0.25 keeps a quarter of the content, or three quarters when inverted.
    static const BlendMode mask = BlendMode::add("mask", BlendFactor::zero, BlendFactor::sourceAlpha);
    static const BlendMode inverted =
        BlendMode::add("maskinverted", BlendFactor::zero, BlendFactor::oneMinusSourceAlpha);
    const double scale = DisplayList::contentScale();
    if (!_maskTexture || _maskTexture->scale() != scale) {
        _maskTexture = create<RenderTexture>(_width, _height, scale);
        _contentTexture = create<RenderTexture>(_width, _height, scale);
    }
    _isDrawing = true;
    _maskTexture->draw(*_mask);
    _contentTexture->draw([&](Painter& painter, DrawState state) {
        Described::render(painter, state);
        state.blendMode = _isInverted ? inverted : mask;
        addPicture(painter, *_maskTexture, state);
    });
    _isDrawing = false;
}

} // namespace sorbel
