/*
 * Adds clipping, masking and a mouse switch on flattening to an element over a container node. A
 * mask links two nodes, this one and _other, and mask makes or cuts that link, with
 * _isMaskInverted deciding which of the two carries it. Both setters therefore cut the link before
 * they change their field, and then make it again; otherwise the old link would stay behind on the
 * wrong node.
 */
#include "sorbel/display/element/TarnelDisplayElementContainer.h"

#include "platform/core/Log.h"
#include "sorbel/display/element/DisplayState.h"

namespace sorbel {

void TarnelDisplayElementContainer::flatten() {
    Described::flatten();
    if (container())
        container()->setMouseChildren(false);
}

void TarnelDisplayElementContainer::unflatten() {
    Described::unflatten();
    if (container())
        container()->setMouseChildren(true);
}

std::optional<Rect> TarnelDisplayElementContainer::clipRect() const {
    return sprite() ? sprite()->clipRect() : std::nullopt;
}

void TarnelDisplayElementContainer::setClipRect(const std::optional<Rect>& clip) {
    if (!sprite())
        return;
    sprite()->setClipRect(clip);
    // The pivot follows the clip's corner: with a clip at (30, 20), the point (30, 20) of the
    // content lies at the container's origin. Without a clip the pivot goes back to 0.
    sprite()->setPivotX(clip ? clip->x : 0);
    sprite()->setPivotY(clip ? clip->y : 0);
}

void TarnelDisplayElementContainer::setMask(const std::shared_ptr<IDisplayElement>& other) {
    // Looked up first, so that the old mask stays in place when this throws.
    auto node = nodeForMask(other, classOf<TarnelDisplayElement>());
    mask(false);
    _other = std::move(node);
    mask(true);
}

void TarnelDisplayElementContainer::setInvertMask(bool isInverted) {
    mask(false);
    _isMaskInverted = isInverted;
    mask(true);
}

void TarnelDisplayElementContainer::mask(bool isMasked) {
    auto content = _other;
    auto shape = displayObject();
    if (!content || !shape)
        return;
    if (_isMaskInverted)
        std::swap(content, shape);
    content->setMask(isMasked ? shape : nullptr);
}

std::shared_ptr<DisplayState> TarnelDisplayElementContainer::displayState(std::string_view name) {
    auto state = Described::displayState(name);
    if (!state && description())
        logError("Failed to create display state {} for element {}", name, this->name());
    return state;
}

} // namespace sorbel
