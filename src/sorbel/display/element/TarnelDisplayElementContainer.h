#pragma once

#include "platform/display/Sprite.h"
#include "sorbel/display/element/ContainerElement.h"
#include "sorbel/display/element/TarnelDisplayElement.h"

namespace sorbel {

/// The element over a container of the classic display list. It can also be clipped and masked.
class TarnelDisplayElementContainer
    : public Described<TarnelDisplayElementContainer, ContainerElement<TarnelDisplayElement>>,
      public virtual IClippableDisplayElementContainer,
      public virtual IMaskedDisplayElement {
public:
    using Described::Described;

    /// What is flattened doesn't take the mouse, either.
    void flatten() override;
    void unflatten() override;

    /// The rectangle that is seen, and that moves to the container's origin.
    std::optional<Rect> clipRect() const override;
    void setClipRect(const std::optional<Rect>& clip) override;

    /// Has this container be the mask of the other element, or the other one that of this container when inverted.
    /// Throws when the other is over no node.
    void setMask(const std::shared_ptr<IDisplayElement>& other) override;
    bool invertMask() const override { return _isMaskInverted; }
    void setInvertMask(bool isInverted) override;

protected:
    /// Tells of one that the layout lacks.
    std::shared_ptr<DisplayState> displayState(std::string_view name) override;

private:
    Sprite* sprite() const { return dynamic_cast<Sprite*>(container()); }
    void mask(bool isMasked);

    /// The other element of the mask.
    std::shared_ptr<Node> _other;
    bool _isMaskInverted = false;
};

} // namespace sorbel
