/*
 * Checks what is added to a container, and sorts its children by the texture root that their
 * images are drawn from. The numbers in _usedAtlases outlive a single sort, so later sorts keep
 * the order of earlier ones.
 */
#include "sorbel/display/element/VitrelDisplayElementContainer.h"

#include "platform/display/Image.h"
#include "platform/runtime/Error.h"

namespace sorbel {

namespace {

/// The pixels that a node is drawn from, when it is an image.
std::shared_ptr<TextureRoot> atlasOf(const Node& node) {
    const auto* image = dynamic_cast<const Image*>(&node);
    return image && image->texture() ? image->texture()->root() : nullptr;
}

} // namespace

void VitrelDisplayElementContainer::addChildAt(const IDisplayElement& child, int index) {
    // A disposed element passes whatever its class is, and is left to the base class.
    if (!dynamic_cast<const VitrelDisplayElement*>(&child) && !child.isDisposed())
        throw Error("Only an element of the display list can be added to another", 1034, "TypeError");
    Described::addChildAt(child, index);
}

void VitrelDisplayElementContainer::sortChildrenByAtlas() {
    if (!container())
        return;
    // A known atlas keeps its number, as emplace doesn't overwrite: children from A, B, A give A 0
    // and B 1. All atlases are numbered before the sort, so at() below finds each one.
    for (const auto& child : container()->children())
        if (const auto atlas = atlasOf(*child))
            _usedAtlases.emplace(atlas, _usedAtlases.size());

    container()->sortChildren([this](const Node& a, const Node& b) {
        const auto atlasOfA = atlasOf(a);
        const auto atlasOfB = atlasOf(b);
        return atlasOfA && atlasOfB && _usedAtlases.at(atlasOfA) < _usedAtlases.at(atlasOfB);
    });
}

} // namespace sorbel
