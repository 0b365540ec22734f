#pragma once

#include "platform/display/Node.h"
#include "sorbel/display/element/VitrelDisplayElement.h"

namespace sorbel {

/// A new element over a node, of the class that goes with the node's; none for none.
std::shared_ptr<VitrelDisplayElement> adaptDisplayObject(Node* node);

/// Whether the class is one of the contracts that elements have.
bool isElementContract(const Class& contract);

/// The first node below the root, level by level, that has the name, or whose element would have the contract. Only
/// what is found gets an element.
std::shared_ptr<VitrelDisplayElement> searchBreadthFirstChildElementByName(Node* root, std::string_view name,
                                                                           Search search = Search::descendants);
std::shared_ptr<VitrelDisplayElement> searchBreadthFirstChildElementByClass(Node* root, const Class& contract,
                                                                            Search search = Search::descendants);
/// All of them, but for those below another one.
std::vector<std::shared_ptr<IDisplayElement>>
searchBreadthFirstChildrenElementsByClass(Node* root, const Class& contract, Search search = Search::descendants);

} // namespace sorbel
