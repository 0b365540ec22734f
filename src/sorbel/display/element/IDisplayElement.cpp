/*
 * Narrows a search by name to animated or text elements, with the cast made here because the
 * header only declares those two types.
 */
#include "sorbel/display/element/IDisplayElement.h"

#include "sorbel/display/element/IAnimatedDisplayElement.h"
#include "sorbel/display/element/ITextDisplayElement.h"

namespace sorbel {

std::shared_ptr<IAnimatedDisplayElement> IDisplayElement::getAnimatedChildElementByName(std::string_view name,
                                                                                        Search search) const {
    // The search settles on one element by name alone; if that one isn't animated, the answer is
    // null.
    return std::dynamic_pointer_cast<IAnimatedDisplayElement>(getChildElementByName(name, search));
}

std::shared_ptr<ITextDisplayElement> IDisplayElement::getTextChildElementByName(std::string_view name,
                                                                                Search search) const {
    return std::dynamic_pointer_cast<ITextDisplayElement>(getChildElementByName(name, search));
}

} // namespace sorbel
