/*
 * Resolves the mask element to its node and gives that to the masked container.
 */
#include "sorbel/display/element/VitrelMaskedDisplayElement.h"

namespace sorbel {

void VitrelMaskedDisplayElement::setMask(const std::shared_ptr<IDisplayElement>& mask) {
    tell(&PixelMaskDisplayObject::setMask, nodeForMask(mask, classOf<VitrelDisplayElement>()));
}

} // namespace sorbel
