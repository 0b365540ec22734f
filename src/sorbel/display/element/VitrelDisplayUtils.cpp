/*
 * Pairs classes of nodes with classes of elements, and searches the node tree by name or by
 * contract. Both uses share one table: a search asks Kind::has what the element of a node would
 * offer, without making it, and adaptDisplayObject then wraps just the nodes that were found. A
 * new class of nodes with an element of its own needs an entry in that table.
 */
#include "sorbel/display/element/VitrelDisplayUtils.h"

#include "platform/display/Sprite.h"
#include "platform/display/TextField.h"
#include "sorbel/display/element/VitrelAnimatedDisplayElement.h"
#include "sorbel/display/element/VitrelDisplayElementContainer.h"
#include "sorbel/display/element/VitrelMaskedDisplayElement.h"
#include "sorbel/display/element/VitrelParticleDisplayElement.h"
#include "sorbel/display/element/VitrelTextElement.h"

#include <algorithm>
#include <unordered_map>

namespace sorbel {

namespace {

/// The element class that goes with a class of nodes.
struct Kind {
    // A function rather than its result, so that the table can be constexpr and the Class is asked
    // for only on use.
    const Class& (*nodeClass)();
    std::shared_ptr<VitrelDisplayElement> (*wrap)(std::shared_ptr<Node>);
    bool (*has)(const Class& contract);
};

template <class Element, class... Contracts>
bool isOneOf(const Class& contract) {
    // True when the contract is in the list and Element derives from it. ITextDisplayElement fits
    // VitrelTextElement; a class outside of the list fits none.
    return ((std::is_base_of_v<Contracts, Element> && &contract == &classOf<Contracts>()) || ...);
}

template <class NodeClass, class Element>
constexpr Kind kind() {
    return {&classOf<NodeClass>,
            [](std::shared_ptr<Node> node) -> std::shared_ptr<VitrelDisplayElement> {
                // The cast isn't checked here. It relies on kindOf, which picks a kind only after
                // isInstance has held for the node's class.
                return create<Element>(std::static_pointer_cast<NodeClass>(std::move(node)));
            },
            &isOneOf<Element, IDisplayElement, IDisplayElementContainer, IClippableDisplayElementContainer,
                     IMaskedDisplayElement, ITextDisplayElement, IAnimatedDisplayElement, IParticleDisplayElement>};
}

/// The first kind that fits counts.
constexpr Kind kinds[] = {
    kind<VitrelFlipBook, VitrelAnimatedDisplayElement>(),       kind<TextField, VitrelTextElement>(),
    kind<PixelMaskDisplayObject, VitrelMaskedDisplayElement>(), kind<Sprite, VitrelClippableDisplayElementContainer>(),
    kind<ParticleSystem, VitrelParticleDisplayElement>(),       kind<Node, VitrelDisplayElement>()};

// Takes the first entry of the table that fits, so derived classes of nodes must stand before
// their bases: a VitrelFlipBook is a Sprite too, and would get the clippable container if Sprite
// came first. The entry for Node stands last and fits whatever is left, so the search finds a kind
// for each node.
const Kind& kindOf(const Node& node) {
    // Testing what a node is takes longer than looking up its class.
    static std::unordered_map<const Class*, const Kind*> known;
    // A class that is met for the first time gets a null entry, which the reference then fills in.
    const Kind*& kind = known[&node.objectClass()];
    if (!kind)
        kind = std::find_if(std::begin(kinds), std::end(kinds),
                            [&](const Kind& candidate) { return candidate.nodeClass().isInstance(node); });
    return *kind;
}

/// The nodes below the root that match, level by level, up to so many. Below a match nothing is looked for.
template <class Condition>
std::vector<Node*> searchBreadthFirst(Node* root, Search search, std::size_t most, Condition matches) {
    std::vector<Node*> found;
    // Serves as the queue of nodes whose children are still to be looked at. The loop goes by
    // index because push_back may move the elements. The root itself isn't tested, and a null root
    // is no container, so nothing is found. With a plain container A and a match B below the root,
    // and a match C in A, the result is B, C.
    std::vector<Node*> parents{root};
    for (std::size_t next = 0; next < parents.size(); ++next) {
        const auto* container = dynamic_cast<const Container*>(parents[next]);
        if (!container)
            continue;
        for (const auto& child : container->children()) {
            if (matches(*child)) {
                found.push_back(child.get());
                // Tested after a match is added, so the limit has to be at least 1.
                if (found.size() == most)
                    return found;
            } else if (search == Search::descendants) {
                parents.push_back(child.get());
            }
        }
    }
    return found;
}

// Converts to the largest size_t, a count that no search reaches.
constexpr std::size_t all = -1;

std::shared_ptr<VitrelDisplayElement> adaptFirst(const std::vector<Node*>& found) {
    return found.empty() ? nullptr : adaptDisplayObject(found.front());
}

auto hasContract(const Class& contract) {
    // Holds the contract by reference, so the condition must not outlive it.
    return [&contract](const Node& node) { return kindOf(node).has(contract); };
}

} // namespace

std::shared_ptr<VitrelDisplayElement> adaptDisplayObject(Node* node) {
    return node ? kindOf(*node).wrap(sharedFrom(node)) : nullptr;
}

bool isElementContract(const Class& contract) {
    // Asks the element classes themselves, so a contract named in kind() counts only if one of
    // them derives from it.
    return std::ranges::any_of(kinds, [&](const Kind& kind) { return kind.has(contract); });
}

std::shared_ptr<VitrelDisplayElement> searchBreadthFirstChildElementByName(Node* root, std::string_view name,
                                                                           Search search) {
    return adaptFirst(searchBreadthFirst(root, search, 1, [&](const Node& node) { return node.name() == name; }));
}

std::shared_ptr<VitrelDisplayElement> searchBreadthFirstChildElementByClass(Node* root, const Class& contract,
                                                                            Search search) {
    return adaptFirst(searchBreadthFirst(root, search, 1, hasContract(contract)));
}

std::vector<std::shared_ptr<IDisplayElement>>
searchBreadthFirstChildrenElementsByClass(Node* root, const Class& contract, Search search) {
    std::vector<std::shared_ptr<IDisplayElement>> elements;
    // The search is complete before the first element is made.
    for (Node* node : searchBreadthFirst(root, search, all, hasContract(contract)))
        elements.push_back(adaptDisplayObject(node));
    return elements;
}

} // namespace sorbel
