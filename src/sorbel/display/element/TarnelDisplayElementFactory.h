/*
 * Declares a factory that hands out elements through their interfaces, so that callers need not
 * know the classes behind them and share ownership of what is made.
 */
#pragma once

#include "sorbel/display/element/IDisplayElementFactory.h"

namespace sorbel {

/// Makes elements of the classic display list. There are no animated ones.
class TarnelDisplayElementFactory : public Described<TarnelDisplayElementFactory, Object, IDisplayElementFactory> {
public:
    std::shared_ptr<IDisplayElement> createDisplayElement() override;
    std::shared_ptr<IDisplayElementContainer> createDisplayElementContainer() override;
    std::shared_ptr<IMaskedDisplayElement> createMaskedDisplayElement() override;
    std::shared_ptr<ITextDisplayElement> createTextDisplayElement() override;
    // Callers have to test for null before they use the result.
    std::shared_ptr<IAnimatedDisplayElement> createAnimatedDisplayElement() override { return nullptr; }
    std::shared_ptr<IDisplayElement> createFilledDisplayElement(double width = 1, double height = 1,
                                                                std::uint32_t color = 0xFFFFFF) override;
};

} // namespace sorbel
