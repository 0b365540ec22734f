#pragma once

#include "sorbel/display/element/NodeElement.h"

namespace sorbel {

/// A new element over a node of the classic display list, of the class that goes with the node's; none for none.
std::shared_ptr<NodeElement> adaptClassicObject(Node* node);

/// The first node, from the root on and down each branch before the next, that has the name or the contract.
std::shared_ptr<NodeElement> searchDepthFirstChildElementByName(Node* root, std::string_view name, Search search);
std::shared_ptr<NodeElement> searchDepthFirstChildElementByClass(Node* root, const Class& contract, Search search);
/// All of them.
std::vector<std::shared_ptr<IDisplayElement>> searchDepthFirstChildrenElementsByClass(Node* root,
                                                                                      const Class& contract);

} // namespace sorbel
