/*
 * Finds nodes in a tree and wraps them in elements. The searches share visitDepthFirst, which
 * offers a node before its children and stops the whole walk as soon as a call answers true: a
 * search for one ends it at the first match, a search for many keeps it going. Contracts of
 * elements are first turned into classes of nodes, because the walk meets nodes and not elements.
 * Matches go through adaptClassicObject, so two searches that find the same node return different
 * elements over it.
 */
#include "sorbel/display/element/TarnelDisplayUtils.h"

#include "platform/display/FrameClip.h"
#include "sorbel/display/element/IAnimatedDisplayElement.h"
#include "sorbel/display/element/TarnelDisplayElementContainer.h"
#include "sorbel/display/element/TarnelTextElement.h"

namespace sorbel {

namespace {

/// The class of nodes that stands for a contract of elements. A class of nodes stands for itself.
const Class& nativeClassOf(const Class& contract) {
    if (&contract == &classOf<IAnimatedDisplayElement>())
        return classOf<FrameClip>();
    if (&contract == &classOf<ITextDisplayElement>())
        return classOf<TextField>();
    if (&contract == &classOf<IDisplayElementContainer>())
        return classOf<Container>();
    if (&contract == &classOf<IDisplayElement>())
        return classOf<Node>();
    return contract;
}

/// Calls with the root and each node below it, down to that many levels, until one call answers true.
template <class Visit>
bool visitDepthFirst(Node& root, int levels, const Visit& visit) {
    if (visit(root))
        return true;
    // At 0 the walk goes no deeper. A limit of 1 visits the root and its children, as those are
    // called with 0, while -1 only falls further and so never reaches 0.
    const auto* container = levels == 0 ? nullptr : dynamic_cast<const Container*>(&root);
    return container && std::ranges::any_of(container->children(), [&](const auto& child) {
               return visitDepthFirst(*child, levels - 1, visit);
           });
}

constexpr int allLevels = -1;

template <class Condition>
std::shared_ptr<NodeElement> searchDepthFirst(Node* root, Search search, const Condition& matches) {
    Node* found = nullptr;
    // Without a root, found stays null, and so does the result.
    if (root)
        visitDepthFirst(*root, search == Search::children ? 1 : allLevels, [&](Node& node) {
            found = matches(node) ? &node : nullptr;
            return found != nullptr;
        });
    return adaptClassicObject(found);
}

} // namespace

std::shared_ptr<NodeElement> adaptClassicObject(Node* node) {
    if (!node)
        return nullptr;
    const auto held = sharedFrom(node);
    if (auto text = std::dynamic_pointer_cast<TextField>(held))
        return create<TarnelTextElement>(std::move(text));
    if (auto container = std::dynamic_pointer_cast<Container>(held))
        return create<TarnelDisplayElementContainer>(std::move(container));
    return create<TarnelDisplayElement>(held);
}

std::shared_ptr<NodeElement> searchDepthFirstChildElementByName(Node* root, std::string_view name, Search search) {
    return searchDepthFirst(root, search, [&](const Node& node) { return node.name() == name; });
}

std::shared_ptr<NodeElement> searchDepthFirstChildElementByClass(Node* root, const Class& contract, Search search) {
    const Class& wanted = nativeClassOf(contract);
    return searchDepthFirst(root, search, [&](const Node& node) { return wanted.isInstance(node); });
}

std::vector<std::shared_ptr<IDisplayElement>> searchDepthFirstChildrenElementsByClass(Node* root,
                                                                                      const Class& contract) {
    const Class& wanted = nativeClassOf(contract);
    std::vector<std::shared_ptr<IDisplayElement>> found;
    if (root)
        visitDepthFirst(*root, allLevels, [&](Node& node) {
            if (wanted.isInstance(node))
                found.push_back(adaptClassicObject(&node));
            // Keeps the walk going to the end of the tree, so that matches are listed with a
            // parent before what is below it.
            return false;
        });
    return found;
}

} // namespace sorbel
