/*
 * Prints the tree around an element and does the arithmetic to place, scale and round rectangles.
 * The printing works on lines: ancestors first, then the element, then its descendants down to a
 * given depth. The placing functions change only position or scale, and take the target rectangle
 * in the parent's space.
 */
#include "sorbel/display/element/DisplayElementUtils.h"

#include "sorbel/core/ObjectUtils.h"

#include <cmath>

namespace sorbel {

namespace {

std::string lineOf(const IDisplayElement& element) {
    return formatAsString(dynamic_cast<const Object&>(element), {"name"}) + "\n";
}

std::string countOf(const IDisplayElementContainer& container, const std::string& indent) {
    return indent + "    (" + std::to_string(container.numChildren()) + " children)\n";
}

// Goes down recursively, one level less each time. On the last level a container isn't opened but
// counted: at depth 1 a child with three children gets its own line and then "(3 children)". Depth
// 0 gives no text.
std::string linesBelow(const IDisplayElementContainer& container, int depth, const std::string& indent) {
    std::string text;
    for (int index = 0; depth > 0 && index < container.numChildren(); ++index) {
        const auto child = container.getChildElementAt(index);
        text += "  " + indent + lineOf(*child);
        if (const auto* inner = dynamic_cast<const IDisplayElementContainer*>(child.get()))
            text += depth == 1 ? countOf(*inner, indent) : linesBelow(*inner, depth - 1, indent + "  ");
    }
    return text;
}

/// How far to move what lies from `begin` to `end` to have it between `low` and `high`.
double wayInside(double begin, double end, double low, double high) {
    const bool isTooLarge = end - begin > high - low;
    // From 90 to 120 within 0 to 100 gives min(100 - 120, 0) = -20; from 10 to 30 gives 0. If it
    // is too large, the beginnings are aligned.
    return begin < low || isTooLarge ? low - begin : std::min(high - end, 0.0);
}

} // namespace

std::string formatHierarchyAsString(const IDisplayElement& element, int childrenDepth, int parentDepth) {
    std::vector<std::string> ancestors;
    for (auto parent = element.parent(); parent && parentDepth > 0; parent = parent->parent(), --parentDepth)
        ancestors.push_back(lineOf(*parent));

    std::string text;
    std::string indent;
    // They were collected from the nearest upwards, so they are read backwards to print the
    // outermost first.
    for (auto line = ancestors.rbegin(); line != ancestors.rend(); ++line) {
        text += "  " + indent + *line;
        indent += "  ";
    }
    text += (ancestors.empty() ? "  (no parent)->" : "->") + indent + lineOf(element);

    const auto* container = dynamic_cast<const IDisplayElementContainer*>(&element);
    if (!container)
        return text;
    // Without printed ancestors a depth of 0 adds nothing, not even the count.
    const bool isCounted = !ancestors.empty() && (childrenDepth == 0 || container->numChildren() == 0);
    return text + (isCounted ? countOf(*container, indent) : linesBelow(*container, childrenDepth, indent + "  "));
}

void fitElementWithinBounds(IDisplayElement& element, const Rect& rect) {
    // These bounds are in the element's own space, hence the scaling below. With x 10, width 40,
    // scale 2 and a rectangle from 0 to 100, x becomes 0 - 20 + 10 = -10, and the element covers
    // 10 to 90.
    const Rect own = element.getBounds(element);
    element.setX(rect.x - own.x * element.scaleX() + (rect.width - own.width * element.scaleX()) / 2);
    element.setY(rect.y - own.y * element.scaleY() + (rect.height - own.height * element.scaleY()) / 2);
}

void forceElementWithinRectangle(IDisplayElement& element, const Rect& rect) {
    if (const auto parent = element.parent())
        forceElementWithinRectangle(element, element.getBounds(*parent), rect);
}

void forceElementWithinRectangle(IDisplayElement& element, const Rect& bounds, const Rect& rect) {
    element.setX(element.x() + wayInside(bounds.x, bounds.right(), rect.x, rect.right()));
    element.setY(element.y() + wayInside(bounds.y, bounds.bottom(), rect.y, rect.bottom()));
}

void scaleToFit(IDisplayElement& element, const Rect& rect) {
    // The side that exceeds its limit more decides: 200 by 100 into 100 by 80 compares 2 with 1.25
    // and sets the width. Copying the resulting scale to the other axis keeps it even.
    if (element.width() / rect.width > element.height() / rect.height) {
        element.setWidth(rect.width);
        element.setScaleY(element.scaleX());
    } else {
        element.setHeight(rect.height);
        element.setScaleX(element.scaleY());
    }
}

void removeAllChildren(IDisplayElementContainer& container) {
    // The count is asked anew each time, so the loop relies on every removal lowering it.
    while (container.numChildren() > 0)
        container.removeChildAt(0);
}

Rect convertBoundsToIntBounds(const Rect& bounds) {
    // Rounds the edges, not the size: 1.2 to 3.5 becomes 1 to 4.
    return Rect::between({std::floor(bounds.x), std::floor(bounds.y)},
                         {std::ceil(bounds.right()), std::ceil(bounds.bottom())});
}

Rect scaleBounds(const Rect& bounds, double scale) {
    return {bounds.x * scale, bounds.y * scale, bounds.width * scale, bounds.height * scale};
}

} // namespace sorbel
