/*
 * Offers new elements through their contracts, so that callers need not name the classes of this
 * display list.
 */
#pragma once

#include "sorbel/display/element/IDisplayElementFactory.h"

namespace sorbel {

/// Makes elements over new nodes of the GPU display list.
class VitrelDisplayElementFactory : public Described<VitrelDisplayElementFactory, Object, IDisplayElementFactory> {
public:
    std::shared_ptr<IDisplayElement> createDisplayElement() override;
    std::shared_ptr<IDisplayElementContainer> createDisplayElementContainer() override;
    std::shared_ptr<IMaskedDisplayElement> createMaskedDisplayElement() override;
    std::shared_ptr<ITextDisplayElement> createTextDisplayElement() override;
    std::shared_ptr<IAnimatedDisplayElement> createAnimatedDisplayElement() override;
    // Default arguments go by the static type of the call: one through IDisplayElementFactory uses
    // what that interface declares, and not these.
    std::shared_ptr<IDisplayElement> createFilledDisplayElement(double width = 1, double height = 1,
                                                                std::uint32_t color = 0xFFFFFF) override;
};

} // namespace sorbel
