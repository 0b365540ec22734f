/*
 * Answers searches for elements by handing the element's own node to the depth-first functions,
 * which wrap what they find in new elements. An element without a node passes null, for which they
 * return null or an empty list.
 */
#include "sorbel/display/element/TarnelDisplayElement.h"

#include "sorbel/display/element/TarnelDisplayUtils.h"

namespace sorbel {

std::shared_ptr<IDisplayElement> TarnelDisplayElement::getChildElementByName(std::string_view name,
                                                                             Search search) const {
    return searchDepthFirstChildElementByName(displayObject().get(), name, search);
}

std::shared_ptr<IDisplayElement> TarnelDisplayElement::findChildElement(const Class& contract, Search search) const {
    return searchDepthFirstChildElementByClass(displayObject().get(), contract, search);
}

std::vector<std::shared_ptr<IDisplayElement>> TarnelDisplayElement::findChildrenElements(const Class& contract,
                                                                                         Search) const {
    return searchDepthFirstChildrenElementsByClass(displayObject().get(), contract);
}

NodeElement::Adapter TarnelDisplayElement::adapter() const {
    return &adaptClassicObject;
}

} // namespace sorbel
