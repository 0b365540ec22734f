#include "sorbel/display/element/VitrelMaskedDisplayElement.h"

#include "platform/runtime/Error.h"

namespace sorbel {

void VitrelMaskedDisplayElement::setMask(const std::shared_ptr<IDisplayElement>& mask) {
    const auto element = std::dynamic_pointer_cast<VitrelDisplayElement>(mask);
    if (!element || element->isDisposed())
        throw platform::Error("Expected an object of type Node or VitrelDisplayElement, but got " +
                              platform::Value(mask).toText());
    tell(&PixelMaskDisplayObject::setMask, element->displayObject());
}

} // namespace sorbel
