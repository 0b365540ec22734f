/*
 * Recolours the images that are immediate children of one display element; children of other
 * kinds, and whatever is nested inside them, stay as they are.
 */
#include "brisnel/ui/Tint.h"

#include "platform/display/Container.h"
#include "platform/display/Image.h"
#include "sorbel/display/element/VitrelDisplayElement.h"

namespace brisnel {

void tintPictures(const IDisplayElement& element, std::uint32_t color) {
    const auto* const vitrel = dynamic_cast<const VitrelDisplayElement*>(&element);
    // Null for an element of another kind as well as for a display object that is no Container, so
    // both end quietly below.
    const auto container = vitrel ? std::dynamic_pointer_cast<Container>(vitrel->displayObject()) : nullptr;
    if (!container)
        return;
    for (const auto& child : container->children())
        if (auto* const image = dynamic_cast<Image*>(child.get()))
            image->setColor(color);
}

} // namespace brisnel
