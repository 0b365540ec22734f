#pragma once

#include "sorbel/display/element/PixelMaskDisplayObject.h"
#include "sorbel/display/element/VitrelDisplayElementContainer.h"

namespace sorbel {

/// The element over a masked container.
class VitrelMaskedDisplayElement : public Described<VitrelMaskedDisplayElement, VitrelDisplayElementContainer>,
                                   public virtual IMaskedDisplayElement {
public:
    explicit VitrelMaskedDisplayElement(std::shared_ptr<PixelMaskDisplayObject> node) : Described(std::move(node)) {}

    /// Throws when the mask is no element of the GPU display list, or has no size.
    void setMask(const std::shared_ptr<IDisplayElement>& mask) override {
        tell(&PixelMaskDisplayObject::setMask, nodeForMask(mask, classOf<VitrelDisplayElement>()));
    }
    bool invertMask() const override { return ask(&PixelMaskDisplayObject::isInverted); }
    void setInvertMask(bool isInverted) override { tell(&PixelMaskDisplayObject::setInverted, isInverted); }
};

} // namespace sorbel
