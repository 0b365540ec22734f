/*
 * Makes each element over a fresh node of its own, so two elements from here never share one.
 * Plain, container and masked elements stand on a Sprite, text on a TextField and filled ones on a
 * Rectangle.
 */
#include "sorbel/display/element/TarnelDisplayElementFactory.h"

#include "platform/display/Rectangle.h"
#include "sorbel/display/element/TarnelDisplayElementContainer.h"
#include "sorbel/display/element/TarnelTextElement.h"

namespace sorbel {

std::shared_ptr<IDisplayElement> TarnelDisplayElementFactory::createDisplayElement() {
    return create<TarnelDisplayElement>(create<Sprite>());
}

std::shared_ptr<IDisplayElementContainer> TarnelDisplayElementFactory::createDisplayElementContainer() {
    return create<TarnelDisplayElementContainer>(create<Sprite>());
}

std::shared_ptr<IMaskedDisplayElement> TarnelDisplayElementFactory::createMaskedDisplayElement() {
    // The same class as for a plain container. The Sprite matters for clipping, which the element
    // ignores over any other kind of node.
    return create<TarnelDisplayElementContainer>(create<Sprite>());
}

std::shared_ptr<ITextDisplayElement> TarnelDisplayElementFactory::createTextDisplayElement() {
    return create<TarnelTextElement>(create<TextField>(100, 100, ""));
}

std::shared_ptr<IDisplayElement> TarnelDisplayElementFactory::createFilledDisplayElement(double width, double height,
                                                                                         std::uint32_t color) {
    return create<TarnelDisplayElement>(create<Rectangle>(width, height, color));
}

} // namespace sorbel
