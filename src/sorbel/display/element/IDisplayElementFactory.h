#pragma once

#include "sorbel/display/element/IAnimatedDisplayElement.h"
#include "sorbel/display/element/IDisplayElementContainer.h"
#include "sorbel/display/element/ITextDisplayElement.h"

namespace sorbel {

/// Makes elements in code, each over a new and empty node.
class IDisplayElementFactory {
public:
    virtual ~IDisplayElementFactory() = default;

    virtual std::shared_ptr<IDisplayElement> createDisplayElement() = 0;
    virtual std::shared_ptr<IDisplayElementContainer> createDisplayElementContainer() = 0;
    virtual std::shared_ptr<IMaskedDisplayElement> createMaskedDisplayElement() = 0;
    virtual std::shared_ptr<ITextDisplayElement> createTextDisplayElement() = 0;
    virtual std::shared_ptr<IAnimatedDisplayElement> createAnimatedDisplayElement() = 0;
    /// A rectangle of one colour, 0xRRGGBB.
    virtual std::shared_ptr<IDisplayElement> createFilledDisplayElement(double width = 1, double height = 1,
                                                                        std::uint32_t color = 0xFFFFFF) = 0;
};

} // namespace sorbel
