/*
 * Climbs from an element through its parents by recursion, to turn places and scales into those of
 * the stage.
 */
#include "sorbel/display/view/ScreenUtils.h"

#include "sorbel/display/element/IDisplayElementContainer.h"

#include <algorithm>

namespace sorbel {

Point ScreenUtils::localToGlobalCoords(Point point, const IDisplayElement& element) {
    const auto parent = element.parent();
    if (parent)
        point = {point.x * parent->scaleX(), point.y * parent->scaleY()};
    point = {point.x + element.x(), point.y + element.y()};
    return parent ? localToGlobalCoords(point, *parent) : point;
}

Point ScreenUtils::globalToLocalCoords(Point point, const IDisplayElement& element) {
    const Point origin = localToGlobalCoords({}, element);
    return {point.x - origin.x, point.y - origin.y};
}

// Multiplies the scales up to the root: 1 in an element at 0.5 whose parent is at 3 gives 0.5,
// then 1.5.
Point ScreenUtils::localToGlobalScale(Point scale, const IDisplayElement& element) {
    const Point scaled{scale.x * element.scaleX(), scale.y * element.scaleY()};
    const auto parent = element.parent();
    return parent ? localToGlobalScale(scaled, *parent) : scaled;
}

// The tighter side decides: 200 by 100 into 400 by 150 gives min(2, 1.5) = 1.5.
double ScreenUtils::maximumScaleWithoutRunover(double baseWidth, double baseHeight, double targetWidth,
                                               double targetHeight) {
    return std::min(targetWidth / baseWidth, targetHeight / baseHeight);
}

} // namespace sorbel
