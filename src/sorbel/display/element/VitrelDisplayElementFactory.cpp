/*
 * Makes a new node for each call and wraps it in the element class that offers the wanted
 * contract. The classes chosen here belong with the table of kinds in VitrelDisplayUtils.cpp,
 * which picks the element when a node is wrapped again later.
 */
#include "sorbel/display/element/VitrelDisplayElementFactory.h"

#include "platform/display/Rectangle.h"
#include "sorbel/display/element/VitrelAnimatedDisplayElement.h"
#include "sorbel/display/element/VitrelMaskedDisplayElement.h"
#include "sorbel/display/element/VitrelTextElement.h"

namespace sorbel {

std::shared_ptr<IDisplayElement> VitrelDisplayElementFactory::createDisplayElement() {
    // The node is a Sprite, but the element is the plain one. When adaptDisplayObject wraps the
    // same node, it makes a VitrelClippableDisplayElementContainer.
    return create<VitrelDisplayElement>(create<Sprite>());
}

std::shared_ptr<IDisplayElementContainer> VitrelDisplayElementFactory::createDisplayElementContainer() {
    return create<VitrelClippableDisplayElementContainer>(create<Sprite>());
}

std::shared_ptr<IMaskedDisplayElement> VitrelDisplayElementFactory::createMaskedDisplayElement() {
    return create<VitrelMaskedDisplayElement>(create<PixelMaskDisplayObject>());
}

std::shared_ptr<ITextDisplayElement> VitrelDisplayElementFactory::createTextDisplayElement() {
    return create<VitrelTextElement>(create<TextField>(10, 10, ""));
}

std::shared_ptr<IAnimatedDisplayElement> VitrelDisplayElementFactory::createAnimatedDisplayElement() {
    // The flip book has no clips yet; the first addLabelWithFrameClip gives it one to show.
    return create<VitrelAnimatedDisplayElement>(create<VitrelFlipBook>());
}

std::shared_ptr<IDisplayElement> VitrelDisplayElementFactory::createFilledDisplayElement(double width, double height,
                                                                                         std::uint32_t color) {
    const auto rectangle = create<Rectangle>(width, height, color);
    // It covers what lies behind it, in a layout's symbol, too.
    rectangle->setDecoration(false);
    return create<VitrelDisplayElement>(rectangle);
}

} // namespace sorbel
