/*
 * Answers lookups of children by searching the node tree below the wrapped node, level by level,
 * and makes elements only for the nodes that are found. The adapter turns nodes into elements by
 * the same rules, through adaptDisplayObject. A search from a null node finds nothing.
 */
#include "sorbel/display/element/VitrelDisplayElement.h"

#include "sorbel/display/element/DisplayObjectDisposer.h"
#include "sorbel/display/element/VitrelDisplayUtils.h"

namespace sorbel {

std::shared_ptr<IDisplayElement> VitrelDisplayElement::getChildElementByName(std::string_view name,
                                                                             Search search) const {
    return searchBreadthFirstChildElementByName(displayObject().get(), name, search);
}

std::shared_ptr<IDisplayElement> VitrelDisplayElement::findChildElement(const Class& contract, Search search) const {
    return searchBreadthFirstChildElementByClass(displayObject().get(), contract, search);
}

std::vector<std::shared_ptr<IDisplayElement>> VitrelDisplayElement::findChildrenElements(const Class& contract,
                                                                                         Search search) const {
    return searchBreadthFirstChildrenElementsByClass(displayObject().get(), contract, search);
}

void VitrelDisplayElement::dispose() {
    // Without a node there is nothing to hand over, and only the base class's part runs.
    if (const auto node = displayObject())
        DisplayObjectDisposer::addDisplayObject(node);
    Described::dispose();
}

NodeElement::Adapter VitrelDisplayElement::adapter() const {
    // The declared return type turns the VitrelDisplayElement pointer into one to NodeElement.
    return [](Node* node) -> std::shared_ptr<NodeElement> { return adaptDisplayObject(node); };
}

} // namespace sorbel
