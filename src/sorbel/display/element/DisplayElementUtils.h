#pragma once

#include "platform/display/Geometry.h"
#include "sorbel/display/element/IDisplayElementContainer.h"

namespace sorbel {

/// The tree around an element for a log line: so many of its ancestors, itself behind an arrow, and so many levels of
/// what is below it.
std::string formatHierarchyAsString(const IDisplayElement& element, int childrenDepth = 0, int parentDepth = 0);

/// Moves an element into the middle of a rectangle of its parent's space.
void fitElementWithinBounds(IDisplayElement& element, const Rect& rect);
/// Moves an element no further than it takes to have it inside a rectangle of its parent's space. What is too large is
/// held at the left and at the top.
void forceElementWithinRectangle(IDisplayElement& element, const Rect& rect);
/// The same for a part of the element, whose bounds in the parent's space are given.
void forceElementWithinRectangle(IDisplayElement& element, const Rect& bounds, const Rect& rect);
/// Scales an element evenly to the largest size that fits the rectangle's.
void scaleToFit(IDisplayElement& element, const Rect& rect);

void removeAllChildren(IDisplayElementContainer& container);

/// The smallest rectangle with whole edges around another.
Rect convertBoundsToIntBounds(const Rect& bounds);
Rect scaleBounds(const Rect& bounds, double scale);

} // namespace sorbel
